#include "datawindow/format.h"
#include "runtime/datebox.h"
#include "runtime/numberbox.h"
#include <QVarLengthArray>
#include <algorithm>

using namespace Qt::StringLiterals;

namespace
{
/** Skips a part of the format that is no pattern: a literal ("text", 'text' or \x), which is appended to `text`, or a
 * colour such as [red], which is ignored. Returns false if there is no such part at the position. */
bool passWords(QStringView format, qsizetype &at, auto &text)
{
    const QChar first = format[at];
    if (first == u'\\' && at + 1 < format.size()) {
        text.append(format[at + 1]);
        at += 2;
        return true;
    }
    const bool isQuoted = first == u'"' || first == u'\'';
    const qsizetype end = isQuoted || first == u'[' ? format.indexOf(isQuoted ? first : u']', at + 1) : -1;
    if (end < 0)
        return false;
    if (isQuoted)
        text.append(format.data() + at + 1, end - at - 1);
    at = end + 1;
    return true;
}

/** Returns a number in a format: "¥ #,##0.00" gives "¥ 1,234.50". */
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
    QStringView digits;
    QString around;      // the text before and after the digits
    qsizetype place = 0; // the index in `around` at which the digits are inserted
    for (qsizetype i = 0; i < format.size();) {
        if (passWords(format, i, around))
            continue;
        if (digits.isEmpty() && isDigit(format[i])) {
            digits = {format.begin() + i, std::find_if_not(format.begin() + i, format.end(), isDigit)};
            place = around.size();
            i += digits.size();
        } else {
            if (format[i] == u'%')
                number = number * 100;
            around += format[i++];
        }
    }
    if (digits.isEmpty())
        return around;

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
    around.insert(place, text);
    return number.rounded(int(places.size())).isNegative() ? u'-' + around : around;
}

/** Returns a date and time in a format. An "m" means minutes after an "h" or before an "s", otherwise months. */
QString formattedMoment(QDate day, QTime time, QStringView format)
{
    int year, month, dayOfMonth;
    day.getDate(&year, &month, &dayOfMonth);
    const qsizetype halfDay = format.indexOf("am/pm"_L1, 0, Qt::CaseInsensitive);
    QVarLengthArray<QChar, 32> text;
    char16_t previous = 0;
    for (qsizetype i = 0; i < format.size();) {
        if (passWords(format, i, text))
            continue;
        if (i == halfDay) {
            text.append(format.data() + i + (time.hour() < 12 ? 0 : 3), 2);
            i += 5;
            continue;
        }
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
            number = halfDay < 0 ? time.hour() : (time.hour() + 11) % 12 + 1;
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
    const bool isName = format.startsWith(u'[') && format.endsWith(u']');
    if (!format.isEmpty() && !isName)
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
