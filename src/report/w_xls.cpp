#include "report/w_xls.h"

using namespace Qt::StringLiterals;

w_xls::w_xls() : ReportWindow(u"客户与供货商通讯录"_s)
{
    DataStore &parties = addList("dw_1", u"dw_xls"_s)->store();
    addExport("cb_1");
    addClose("cb_2");
    setQuery([&parties] { parties.retrieve(); });
    keepUpToDate();
}
