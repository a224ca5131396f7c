#include "report/w_report_day_query.h"
#include "report/w_report_day_query_mx.h"

using namespace Qt::StringLiterals;

w_report_day_query::w_report_day_query() : ReportWindow(u"营业日报表"_s)
{
    addPeriod();
    addQuery("cb_6");
    DataWindow *days = addList("dw_1", u"dw_business_days"_s);
    addHint("st_1", u"提示：双击选中日期可查询当日单据明细"_s);
    addPrint("cb_2");
    addPreview("cb_3");
    addClose("cb_5");

    setQuery(days);
    const DataStore &rows = days->store();
    onRowActivated(days, [&rows](int row) { openWindowOn<w_report_day_query_mx>(rows.value(row, u"rq"_s).day()); });
}
