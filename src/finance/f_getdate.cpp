#include "finance/f_getdate.h"
#include "finance/uo_comctl_datetime.h"

using namespace Qt::StringLiterals;

QString f_getdate(uo_comctl_datetime *picker)
{
    if (!picker)
        return u""_s;
    const auto value = picker->of_getvalue();
    return value ? value->toString(picker->isTimeOnly() ? u"hh:mm:ss"_s : u"yyyy/MM/dd"_s) : u"[NONE]"_s;
}
