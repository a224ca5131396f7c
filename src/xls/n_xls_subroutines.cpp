#include "xls/n_xls_subroutines.h"
#include <QRegularExpression>

std::string of_hex_to_blob(QStringView digits)
{
    std::string bytes;
    for (qsizetype i = 0; i < digits.size(); i += 2) {
        int value = 0;
        for (QChar digit : digits.mid(i, 2))
            value = value * 16 + std::max(0, int(QStringLiteral("0123456789ABCDEF").indexOf(digit)));
        bytes += char(value);
    }
    return bytes;
}

QString of_fix_linebreaks(QString text)
{
    static const QRegularExpression lineEnd(QStringLiteral("\r*\n|\r"));
    return text.contains(u'\r') ? text.replace(lineEnd, QStringLiteral("\n")) : text;
}
