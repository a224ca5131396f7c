#pragma once
#include <QString>
#include <optional>

/**
 * Converts numbers to binary and hexadecimal digits, and back. Reading stops at the first character that isn't a digit
 * and keeps the lowest 32 bits. A missing number or an empty text gives a missing result.
 */
class n_cst_numerical
{
public:
    using Number = std::optional<quint32>;
    enum Notation { Binary, Hexadecimal };

    static QString of_dectobin(Number number) { return number ? QString::number(*number, 2) : QString(); }
    static QString of_dectohex(Number number) { return number ? QString::number(*number, 16) : QString(); }
    static Number of_bintodec(const QString &digits) { return of_todec(digits, Binary); }
    static Number of_todec(const QString &digits, std::optional<int> notation); // Binary or Hexadecimal, not 2 or 16
    static QString of_bintohex(const QString &digits) { return of_dectohex(of_bintodec(digits)); }
    static QString of_hextobin(const QString &digits) { return of_dectobin(of_todec(digits, Hexadecimal)); }

    static Number of_bitand(Number a, Number b) { return a && b ? Number(*a & *b) : Number(); }
    static Number of_bitor(Number a, Number b) { return a && b ? Number(*a | *b) : Number(); }
    static Number of_bitxor(Number a, Number b) { return a && b ? Number(*a ^ *b) : Number(); }
    static Number of_bitnot(Number a) { return a ? Number(~*a) : Number(); }
};
