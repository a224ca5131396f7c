#pragma once
#include <QString>
#include <compare>
#include <optional>

/**
 * An exact decimal number: money, quantities, prices.
 * It holds up to 35 digits; trailing zeros are never kept, so equal numbers are equal bits and read "28.6", not
 * "28.60".
 */
class Decimal
{
public:
    constexpr Decimal() : units(0), scale(0) {}
    constexpr Decimal(int whole) : units(whole), scale(0) {}
    constexpr Decimal(qint64 whole) : units(whole), scale(0) {}

    /** "12.50", "-3", "1e-3"; nothing when the text is no number. */
    static std::optional<Decimal> parse(QStringView text);
    static std::optional<Decimal> parse(QLatin1StringView text);

    QString toString() const;
    QString toString(int places) const; // rounded, with exactly that many digits behind the point
    double toDouble() const;
    qint64 toInteger() const; // cut toward zero

    Decimal rounded(int places) const; // halves away from zero
    Decimal abs() const { return isNegative() ? -*this : *this; }
    bool isZero() const { return units == 0; }
    bool isNegative() const { return units < 0; }

    Decimal operator-() const;
    friend Decimal operator+(Decimal a, Decimal b);
    friend Decimal operator-(Decimal a, Decimal b) { return a + -b; }
    friend Decimal operator*(Decimal a, Decimal b);
    friend Decimal operator/(Decimal a, Decimal b); // to 18 places; b is not zero
    Decimal &operator+=(Decimal other) { return *this = *this + other; }
    friend bool operator==(Decimal a, Decimal b) { return a.units == b.units && a.scale == b.scale; }
    friend std::strong_ordering operator<=>(Decimal a, Decimal b);

private:
    using Wide = __int128;
    static Decimal fitted(Wide units, int scale);
    template <class Text> static std::optional<Decimal> parsed(Text text);

    // Together 16 bytes: lists hold millions of these.
    Wide units : 120;
    int scale : 8;
} __attribute__((packed, aligned(8)));
