#include "report/w_report_day_query_mx.h"
#include "runtime/namebox.h"
#include "temp/choose.h"

using namespace Qt::StringLiterals;

w_report_day_query_mx::w_report_day_query_mx(QDate day) : ReportWindow(u"营业日报明细表"_s)
{
    addText("st_1", {u"日期："_s + day.toString(Qt::ISODate)});
    NameBox *party = addNames("ddlb_1", u"客户名称(&K)"_s, partyNames());
    DataWindow *documents = addList("dw_1", u"dw_report_in_ex"_s);
    DataStore &rows = documents->store();
    addQuery("cb_3", [=, &rows] { rows.filter(u"khmc = "_s + quoted(party->currentText())); });
    addPrint("cb_1");
    addPreview("cb_2");
    addClose("cb_5");

    setQuery([=, &rows] { rows.retrieve({day, day.addDays(1), {}, {}}); });
    keepUpToDate();
    party->setFocus();
}
