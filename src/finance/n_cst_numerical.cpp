#include "finance/n_cst_numerical.h"

n_cst_numerical::Number n_cst_numerical::of_todec(const QString &digits, std::optional<int> notation)
{
    if (digits.isEmpty() || (notation != Binary && notation != Hexadecimal))
        return {};
    const quint32 base = notation == Binary ? 2 : 16;
    quint32 number = 0;
    for (const QChar character : digits) {
        const auto digit = QStringView(u"0123456789abcdef").first(base).indexOf(character, 0, Qt::CaseInsensitive);
        if (digit < 0)
            break;
        number = number * base + quint32(digit);
    }
    return number;
}
