#pragma once
#include <QString>
#include <bit>
#include <string>

/** Turns a number into a field that takes one byte in the file. */
constexpr quint8 byte(qsizetype value) { return quint8(value); }

/**
 * Appends a field in the form in which the file stores it. A quint8, quint32 or double keeps its size; any other number
 * takes 16 bits, even an int. A text becomes UTF-16, without its length. The bytes of a std::string stay as they are.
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

/** Returns the bytes of the fields, one after the other, as of_pack() stores them. */
template <class... Field> std::string packed(const Field &...field)
{
    std::string bytes;
    (of_pack(bytes, field), ...);
    return bytes;
}

/** Converts pairs of hexadecimal digits to bytes. Letters must be capitals; any other character counts as 0. */
std::string of_hex_to_blob(QStringView digits);

/** Replaces the line ends "\r\n" and "\r" by "\n". */
QString of_fix_linebreaks(QString text);
