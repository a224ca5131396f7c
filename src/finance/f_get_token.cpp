#include "finance/f_get_token.h"

using namespace Qt::StringLiterals;

QString f_get_token(QString &source, const QString &separator)
{
    const qsizetype end = source.indexOf(separator);
    if (end < 0)
        return std::exchange(source, source.isNull() ? QString() : u""_s);
    const QString token = source.left(end);
    source.remove(0, end + 1);
    return token;
}
