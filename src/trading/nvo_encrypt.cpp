#include "trading/nvo_encrypt.h"
#include "runtime/gbk.h"

QString nvo_encrypt::of_encode(const QString &text) const { return QString::fromLatin1(gbkBytes(text).toBase64()); }

QString nvo_encrypt::of_decode(const QString &text) const
{
    QByteArray digits = gbkBytes(text);
    while (digits.endsWith('='))
        digits.chop(1);
    for (char &digit : digits)
        if (!QByteArrayView("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/").contains(digit))
            digit = 'A';
    if (digits.size() % 4 == 1) // the last digit alone still holds six bits of a byte
        digits += 'A';
    return gbkText(QByteArray::fromBase64(digits).replace('\0', ""));
}
