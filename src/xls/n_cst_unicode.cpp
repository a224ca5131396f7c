#include "xls/n_cst_unicode.h"
#include <QStringConverter>

static QByteArray converterName(int codePage)
{
    constexpr int gbk = 936;
    return "windows-" + QByteArray::number(codePage ? codePage : gbk);
}

QString of_to_unicode(const QByteArray &text, int codePage)
{
    return QStringDecoder(converterName(codePage).constData()).decode(text);
}

QByteArray of_from_unicode(const QString &text, int codePage, char replacement)
{
    QStringEncoder encoder(converterName(codePage).constData(), QStringConverter::Flag::ConvertInvalidToNull);
    return QByteArray(encoder.encode(text)).replace('\0', replacement);
}
