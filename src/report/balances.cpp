#include "report/balances.h"
#include "finance/operator.h"
#include "runtime/messages.h"
#include "runtime/namebox.h"
#include "xls/w_tipsabc.h"

using namespace Qt::StringLiterals;

Balances::Balances(const AccountSide &side) : ReportWindow(side.balances)
{
    addPeriod();
    NameBox *empname = addNames("ddlb_1", u"操作员(&O)"_s, operatorNames());
    addQuery("cb_3");
    DataWindow *parties = addList("dw_1", u"dw_balances"_s);
    DataStore &rows = parties->store();
    rows.setText(u"khmc_t"_s, side.party);
    addHint("st_1", u"提示：双击%1查询对账明细。按日期查询时，列出的是该期间的增减额。"_s.arg(side.party));
    addSort("cb_1", u"ready_money D"_s);
    addFind("cb_4", u"khmc"_s);
    side.exports ? addExport("cb_2") : addPrint("cb_2");
    addClose("cb_5");

    setQuery([=, &side, &rows, this] {
        const bool offset = ask({}, side.offset, QMessageBox::Warning);
        const QString whose = empname->currentText();
        rows.setText(u"ready_money_t"_s, (offset ? u"冲抵后"_s : side.owed) +
                                             (periodBegin().isNull() ? u"余额"_s : u"期间增减"_s) +
                                             (whose.isEmpty() ? whose : u"（操作员 %1）"_s.arg(whose)));
        const BusyMessage message(u"正在统计,请稍候....."_s);
        rows.retrieve({side.ledger, offset, periodBegin(), periodEnd(), whose});
    });
    queryEverything();
    setRefresh([parties] { parties->refresh(); });
    onRowActivated(parties, [&side, &rows](int row) { side.openAccount(rows.text(row, u"khmc"_s)); });
}
