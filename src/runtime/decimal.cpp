#include "runtime/decimal.h"
#include <algorithm>
#include <array>
#include <stdexcept>

namespace
{
using Wide = __int128;
constexpr int mostDigits = 35;
constexpr int mostPlaces = 18; // after the point; further digits are rounded off

constexpr auto powers = [] {
    std::array<Wide, mostDigits + 1> table{};
    table[0] = 1;
    for (int i = 1; i <= mostDigits; ++i)
        table[i] = table[i - 1] * 10;
    return table;
}();

/** Returns a / b; halves are rounded away from zero. */
Wide dividedRounded(Wide a, Wide b)
{
    const Wide quotient = a / b, rest = a % b;
    const Wide twice = (rest < 0 ? -rest : rest) * 2;
    if (twice < (b < 0 ? -b : b))
        return quotient;
    return (a < 0) == (b < 0) ? quotient + 1 : quotient - 1;
}
} // namespace

Decimal Decimal::fitted(Wide units, int scale)
{
    if (scale > mostPlaces) {
        units = dividedRounded(units, powers[std::min(scale - mostPlaces, mostDigits)]);
        scale = mostPlaces;
    }
    const auto cutZeros = [&scale](auto number) {
        while (scale > 0 && number % 10 == 0) {
            number /= 10;
            --scale;
        }
        return number;
    };
    units = qint64(units) == units ? cutZeros(qint64(units)) : cutZeros(units); // dividing 128 bits is slow
    while (units >= powers[mostDigits] || units <= -powers[mostDigits]) {
        if (scale == 0)
            throw std::overflow_error("a number grew beyond 35 digits");
        units = dividedRounded(units, 10);
        --scale;
    }
    Decimal result;
    result.units = units;
    result.scale = scale;
    return result;
}

std::optional<Decimal> Decimal::parse(QStringView text) { return parsed(text); }
std::optional<Decimal> Decimal::parse(QLatin1StringView text) { return parsed(text); }

template <class Text> std::optional<Decimal> Decimal::parsed(Text text)
{
    text = text.trimmed();
    auto next = [&](char16_t c) {
        if (text.isEmpty() || QChar(text.front()) != c)
            return false;
        text = text.mid(1);
        return true;
    };
    const bool negative = next(u'-');
    if (!negative)
        next(u'+');

    Wide units = 0;
    int scale = 0, digits = 0;
    bool behindPoint = false;
    for (; !text.isEmpty(); text = text.mid(1)) {
        const char16_t c = QChar(text.front()).unicode();
        if (c == u'.' && !behindPoint) {
            behindPoint = true;
        } else if (c >= u'0' && c <= u'9') {
            ++digits;
            if (units < powers[mostDigits - 1]) { // further digits after the point are ignored
                units = units * 10 + (c - u'0');
                scale += behindPoint;
            } else if (!behindPoint) {
                return {};
            }
        } else {
            break;
        }
    }
    if (digits == 0)
        return {};
    if (next(u'e') || next(u'E')) {
        bool valid = false;
        scale -= text.toString().toInt(&valid);
        if (!valid || scale < mostDigits * -1 || scale > 400)
            return {};
        text = {};
    }
    if (!text.isEmpty())
        return {};
    if (scale < 0) {
        if (units != 0 && (units >= powers[mostDigits + scale]))
            return {};
        units *= powers[-scale];
        scale = 0;
    }
    return fitted(negative ? -units : units, scale);
}

QString Decimal::toString() const { return toString(scale); }

QString Decimal::toString(int places) const
{
    const Decimal shown = rounded(places);
    Wide rest = shown.units < 0 ? -Wide(shown.units) : Wide(shown.units);
    rest *= powers[places - shown.scale];

    std::array<char16_t, mostDigits + mostPlaces + 4> text;
    auto begin = text.end();
    for (int position = 0; rest > 0 || position <= places; ++position) {
        if (position == places && places > 0)
            *--begin = u'.';
        *--begin = u'0' + char16_t(rest % 10);
        rest /= 10;
    }
    if (shown.units < 0)
        *--begin = u'-';
    return QString(reinterpret_cast<const QChar *>(&*begin), text.end() - begin);
}

double Decimal::toDouble() const
{
    // Up to 15 digits, both doubles are exact, so that their quotient is the double nearest to the number.
    return double(Wide(units)) / double(powers[scale]);
}

qint64 Decimal::toInteger() const { return qint64(Wide(units) / powers[scale]); }

Decimal Decimal::rounded(int places) const
{
    if (places >= scale)
        return *this;
    if (scale - places > mostDigits) // every digit is rounded off
        return 0;
    const Wide kept = dividedRounded(units, powers[scale - places]);
    return places >= 0 ? fitted(kept, places) : fitted(kept * powers[-places], 0); // 1250 to hundreds: 1300
}

Decimal Decimal::operator-() const
{
    Decimal result = *this;
    result.units = -Wide(units);
    return result;
}

Decimal operator+(Decimal a, Decimal b)
{
    if (a.scale < b.scale)
        std::swap(a, b);
    Wide raised, sum;
    if (__builtin_mul_overflow(Wide(b.units), powers[a.scale - b.scale], &raised) ||
        __builtin_add_overflow(Wide(a.units), raised, &sum))
        return a.scale > 0 ? a.rounded(a.scale - 1) + b.rounded(a.scale - 1)
                           : throw std::overflow_error("a sum grew too large");
    return Decimal::fitted(sum, a.scale);
}

Decimal operator*(Decimal a, Decimal b)
{
    Wide product;
    if (!__builtin_mul_overflow(Wide(a.units), Wide(b.units), &product))
        return Decimal::fitted(product, a.scale + b.scale);
    Decimal &finer = a.scale > b.scale ? a : b;
    if (finer.scale == 0)
        throw std::overflow_error("a product grew too large");
    finer = finer.rounded(finer.scale - 1);
    return a * b;
}

Decimal operator/(Decimal a, Decimal b)
{
    Wide dividend = a.units, wider;
    int scale = a.scale - b.scale;
    while (scale < mostPlaces && !__builtin_mul_overflow(dividend, Wide(10), &wider)) {
        dividend = wider;
        ++scale;
    }
    const Wide quotient = dividedRounded(dividend, b.units);
    return scale >= 0 ? Decimal::fitted(quotient, scale) : Decimal::fitted(quotient * powers[-scale], 0);
}

std::strong_ordering operator<=>(Decimal a, Decimal b)
{
    if (a.scale == b.scale)
        return Decimal::Wide(a.units) <=> Decimal::Wide(b.units);
    const Decimal difference = a - b;
    return Decimal::Wide(difference.units) <=> Decimal::Wide(0);
}
