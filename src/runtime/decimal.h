#pragma once
#include <QString>
#include <compare>
#include <optional>

/**
 * An exact decimal number: money, quantities, prices.
 * It has up to 35 digits, at most 18 of them after the point. Trailing zeros after the point are dropped ("28.60"
 * becomes "28.6"), so that equal numbers have equal bits.
 */
class Decimal
{
public:
    constexpr Decimal() : units(0), scale(0) {}
    constexpr Decimal(int whole) : units(whole), scale(0) {}
    constexpr Decimal(qint64 whole) : units(whole), scale(0) {}

    /** Reads texts such as "12.50", "-3" and "1e-3". Returns nullopt if the text is no number. */
    static std::optional<Decimal> parse(QStringView text);
    static std::optional<Decimal> parse(QLatin1StringView text);

    QString toString() const;
    QString toString(int places) const; // rounded, with exactly that many digits after the point
    double toDouble() const;
    qint64 toInteger() const; // truncated towards zero

    Decimal rounded(int places) const; // halves are rounded away from zero; -2 places: to hundreds
    Decimal abs() const { return isNegative() ? -*this : *this; }
    bool isZero() const { return units == 0; }
    bool isNegative() const { return units < 0; }

    Decimal operator-() const;
    friend Decimal operator+(Decimal a, Decimal b);
    friend Decimal operator-(Decimal a, Decimal b) { return a + -b; }
    friend Decimal operator*(Decimal a, Decimal b);
    friend Decimal operator/(Decimal a, Decimal b); // rounded to 18 places; b must not be zero
    Decimal &operator+=(Decimal other) { return *this = *this + other; }
    friend bool operator==(Decimal a, Decimal b) { return a.units == b.units && a.scale == b.scale; }
    friend std::strong_ordering operator<=>(Decimal a, Decimal b);

private:
    using Wide = __int128;
    static Decimal fitted(Wide units, int scale); // units / 10^scale, rounded to 18 places and 35 digits
    template <class Text> static std::optional<Decimal> parsed(Text text);

    // The number is units / 10^scale. Both are packed into 16 bytes, since lists hold millions of numbers.
    Wide units : 120;
    int scale : 8;
} __attribute__((packed, aligned(8)));
