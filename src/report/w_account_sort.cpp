#include "report/w_account_sort.h"
#include "runtime/clock.h"
#include "xls/w_tipsabc.h"

using namespace Qt::StringLiterals;

w_account_sort::w_account_sort() : ReportWindow(u"经营汇总一览表"_s)
{
    DataWindow *summary = addList("dw_1", u"dw_account_sort"_s);
    addHint("st_1", u"提示：本表按打开窗口时的单据统计，重新打开窗口可刷新数据"_s);
    addPrint("cb_2");
    addPreview("cb_3");
    addClose("cb_5");

    setQuery([summary] {
        const Wait wait(u"正在统计,请稍候....."_s);
        const QDate month(today().year(), today().month(), 1);
        summary->store().retrieve({month.addMonths(-1), month, month.addMonths(1)});
    });
    query();
}
