#include "runtime/gbk.h"
#include <QStringConverter>
#include <stdexcept>

template <class Converter> static Converter converter(const char *codePage)
{
    Converter converter(codePage);
    if (!converter.isValid()) // an invalid converter turns every text into an empty one
        throw std::runtime_error("Qt was built without Chinese code pages");
    return converter;
}

QByteArray gbkBytes(const QString &text)
{
    auto gbk = converter<QStringEncoder>("GBK");
    const QByteArray bytes = gbk.encode(text);
    return gbk.hasError() ? converter<QStringEncoder>("GB18030").encode(text) : bytes;
}

QString gbkText(const QByteArray &bytes) { return converter<QStringDecoder>("GBK").decode(bytes); }
