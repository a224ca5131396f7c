#include "datawindow/format.h"
#include "runtime/datebox.h"
#include "runtime/numberbox.h"
#include <QVarLengthArray>
#include <algorithm>

using namespace Qt::StringLiterals;

namespace
{
/** "¥ #,##0.00" around the digits that its middle asks for. */
QString formattedNumber(Decimal number, QStringView format)
{
    const auto parts = format.split(u';');
    if (number.isZero() && parts.size() > 2)
        format = parts[2];
    else if (number.isNegative() && parts.size() > 1) {
        format = parts[1];
        number = -number;
    } else {
        format = parts[0];
    }
    const auto isDigit = [](QChar c) { return u"#0,."_s.contains(c); };
    const auto begin = std::find_if(format.begin(), format.end(), isDigit);
    const auto end = std::find_if_not(begin, format.end(), isDigit);
    if (begin == end)
        return format.toString();
    if (format.contains(u'%'))
        number = number * 100;

    const QStringView digits(begin, end);
    const qsizetype point = digits.indexOf(u'.');
    const QStringView whole = digits.first(point < 0 ? digits.size() : point);
    const QStringView places = point < 0 ? QStringView() : digits.sliced(point + 1);
    QString text = number.abs().toString(int(places.size()));
    for (qsizetype i = places.size(); i > 0 && places[i - 1] == u'#' && text.endsWith(u'0'); --i)
        text.chop(1);
    if (text.endsWith(u'.'))
        text.chop(1);
    if (whole.contains(u',')) {
        const qsizetype dot = text.indexOf(u'.');
        for (qsizetype i = (dot < 0 ? text.size() : dot) - 3; i > 0; i -= 3)
            text.insert(i, u',');
    }
    text.prepend(QStringView(format.begin(), begin)).append(QStringView(end, format.end()));
    return number.rounded(int(places.size())).isNegative() ? u'-' + text : text;
}

/** An "m" counts minutes behind an hour or before a second, else months. */
QString formattedMoment(QDate day, QTime time, QStringView format)
{
    int year, month, dayOfMonth;
    day.getDate(&year, &month, &dayOfMonth);
    QVarLengthArray<QChar, 32> text;
    char16_t previous = 0;
    for (qsizetype i = 0; i < format.size();) {
        const char16_t letter = format[i].unicode();
        const qsizetype from = i;
        while (i < format.size() && format[i] == letter)
            ++i;
        int number;
        if (letter == u'y')
            number = i - from > 2 ? year : year % 100;
        else if (letter == u'm')
            number = previous == u'h' || format.sliced(i, std::min<qsizetype>(2, format.size() - i)).contains(u's')
                         ? time.minute()
                         : month;
        else if (letter == u'd')
            number = dayOfMonth;
        else if (letter == u'h')
            number = time.hour();
        else if (letter == u's')
            number = time.second();
        else {
            text.append(format.data() + from, i - from);
            continue;
        }
        previous = letter;
        for (int place = i - from > 2 ? 1000 : 10; place > 0; place /= 10)
            if (number >= place || i - from > 1 || place == 1)
                text.append(QChar(u'0' + number / place % 10));
    }
    return QString(text.data(), text.size());
}
} // namespace

QStringView patternOf(const Value &value, QStringView format)
{
    if (!format.isEmpty() && !format.startsWith(u'['))
        return format;
    if (value.isNumber())
        return format == "[currency]"_L1 ? u"#,##0.00" : QStringView();
    if (format == "[time]"_L1)
        return u"hh:mm:ss";
    return value.time() == QTime(0, 0) || format.endsWith("date]"_L1) ? u"yyyy-mm-dd" : u"yyyy-mm-dd hh:mm:ss";
}

QString formatted(const Value &value, QStringView format)
{
    if (value.isMoment())
        return formattedMoment(value.day(), value.time(), patternOf(value, format));
    if (!value.isNumber())
        return value.text();
    const QStringView pattern = patternOf(value, format);
    return pattern.isEmpty() ? value.number()->toString() : formattedNumber(*value.number(), pattern);
}

std::optional<Value> typedValue(const QString &text, const DataType &type)
{
    if (type.kind == DataType::Text)
        return text;
    if (text.trimmed().isEmpty())
        return Value();
    if (type.kind != DataType::Number)
        return typedMoment(text);
    const auto number = typedNumber(text);
    return number ? std::optional<Value>(type.size < 0 ? *number : number->rounded(type.size)) : std::nullopt;
}
