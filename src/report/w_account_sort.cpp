#include "report/w_account_sort.h"
#include "runtime/clock.h"
#include "xls/w_tipsabc.h"

using namespace Qt::StringLiterals;

w_account_sort::w_account_sort() : ReportWindow(u"经营汇总一览表"_s)
{
    DataWindow *summary = addList("dw_1", u"dw_account_sort"_s);
    addHint("st_1", u"提示：回到本窗口时，本表按最新单据重新统计"_s);
    addPrint("cb_2");
    addPreview("cb_3");
    addClose("cb_5");

    const auto addUp = [summary] {
        const QDate month(today().year(), today().month(), 1);
        summary->store().retrieve({month.addMonths(-1), month, month.addMonths(1)});
    };
    setQuery([addUp] {
        const BusyMessage message(u"正在统计,请稍候....."_s);
        addUp();
    });
    query();
    setRefresh(addUp); // without a BusyMessage, which would discard the click that brings the window to the front
}
