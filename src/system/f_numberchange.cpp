#include "system/f_numberchange.h"
#include "runtime/decimal.h"
#include "runtime/messages.h"

using namespace Qt::StringLiterals;

static constexpr QStringView numerals = u"零壹贰叁肆伍陆柒捌玖";
static constexpr QStringView units = u" 拾佰仟万拾佰仟亿拾佰仟"; // of each digit, counted from the right

/** Returns a whole number in capitals: 壹仟零壹拾 for "1010", an empty text for "0". */
static QString inCapitals(QStringView digits)
{
    QString words;
    for (qsizetype place = digits.size() - 1; place >= 0; --place) {
        const int digit = digits[digits.size() - 1 - place].digitValue();
        if (digit > 0) {
            words += numerals[digit];
            if (place > 0)
                words += units[place];
            continue;
        }
        if (!words.isEmpty() && !words.endsWith(u'零') && place > 0)
            words += u'零';
        if ((place == 8 || place == 4) && words.endsWith(u'零'))
            words.back() = units[place];
    }
    if (words.endsWith(u'零'))
        words.chop(1);
    if (words.startsWith(u"壹拾"))
        words.remove(0, 1);
    return words.replace(u"亿万"_s, u"亿"_s);
}

QString f_numberchange(const QString &amount)
{
    const Decimal value = Decimal::parse(amount).value_or(0), magnitude = value.abs().rounded(2);
    if (magnitude.isZero())
        return u"零元整"_s;
    if (magnitude >= 1'000'000'000'000LL) {
        inform({}, u"金额转换时必须小于1万亿!"_s);
        return {};
    }

    const QString digits = magnitude.toString(2);
    QString words = inCapitals(QStringView(digits).chopped(3));
    if (!words.isEmpty())
        words += u'元';
    const int tenths = digits[digits.size() - 2].digitValue(), hundredths = digits.back().digitValue();
    if (tenths > 0)
        words = words + numerals[tenths] + u'角';
    else if (hundredths > 0 && !words.isEmpty())
        words += u'零';
    if (hundredths > 0)
        words = words + numerals[hundredths] + u'分';
    return (value.isNegative() ? u"负"_s : u""_s) + words + u'整';
}
