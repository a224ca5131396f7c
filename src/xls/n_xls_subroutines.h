#pragma once
#include <QString>
#include <bit>
#include <string>

/** A number that takes one byte in the file. */
constexpr quint8 byte(qsizetype value) { return quint8(value); }

/**
 * Appends a field as the file stores it. A number takes 16 bits, unless it is a byte, a quint32 or a double; a text is
 * UTF-16, without its length; bytes stay as they are.
 */
template <class Field> void of_pack(std::string &bytes, const Field &field)
{
    static_assert(std::endian::native == std::endian::little, "numbers start with their lowest byte");
    const auto append = [&bytes](const auto *first, size_t count) {
        bytes.append(reinterpret_cast<const char *>(first), count * sizeof *first);
    };
    if constexpr (std::is_same_v<Field, std::string>) {
        bytes += field;
    } else if constexpr (std::is_convertible_v<Field, QStringView>) {
        const QStringView text = field;
        append(text.utf16(), size_t(text.size()));
    } else if constexpr (std::is_same_v<Field, quint8> || std::is_same_v<Field, quint32> ||
                         std::is_same_v<Field, double>) {
        append(&field, 1);
    } else {
        const auto number = quint16(field);
        append(&number, 1);
    }
}

/** The fields one after the other. */
template <class... Field> std::string packed(const Field &...field)
{
    std::string bytes;
    (of_pack(bytes, field), ...);
    return bytes;
}

/** Hexadecimal digits as bytes. Only capitals count as digits; anything else is 0. */
std::string of_hex_to_blob(QStringView digits);

/** Each line ends with a single line feed, whatever it ended with before. */
QString of_fix_linebreaks(QString text);
