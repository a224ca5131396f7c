#include "finance/f_getdate.h"
#include "finance/uo_comctl_datetime.h"

using namespace Qt::StringLiterals;

QString f_getdate(const uo_comctl_datetime *picker)
{
    if (!picker)
        return u""_s;
    const auto value = picker->of_getvalue();
    if (!value)
        return u"[NONE]"_s;
    const bool showsDate = picker->displayedSections() & QDateTimeEdit::DateSections_Mask;
    return value->toString(showsDate ? u"yyyy/MM/dd"_s : u"hh:mm:ss"_s);
}
