#include "finance/f_setdate.h"
#include "finance/f_get_token.h"
#include "finance/uo_comctl_datetime.h"

using namespace Qt::StringLiterals;

/** Reads the text in the first format that fits, or returns `otherwise` if none does. */
template <class Moment> static Moment read(const QString &text, const QStringList &formats, Moment otherwise)
{
    for (const QString &format : formats)
        if (const Moment moment = Moment::fromString(text, format); moment.isValid())
            return moment;
    return otherwise;
}

bool f_setdate(uo_comctl_datetime *picker, const QString &text)
{
    if (text.isNull())
        return picker->of_setvalue({});
    QString rest = text.trimmed(), day = rest, time = rest;
    if (rest.contains(u' ')) {
        day = f_get_token(rest, u" "_s);
        time = f_get_token(rest, u" "_s);
    }
    return picker->of_setvalue(QDateTime(read(day, {u"yyyy/M/d"_s, u"yyyy-M-d"_s, u"yyyyMMdd"_s}, QDate(1900, 1, 1)),
                                         read(time, {u"h:m:s"_s, u"h:m"_s}, QTime(0, 0))));
}
