#include "report/w_stock_sales_spmc_mdmc.h"
#include "runtime/fields.h"
#include "runtime/namebox.h"
#include "temp/choose.h"

using namespace Qt::StringLiterals;

w_stock_sales_spmc_mdmc::w_stock_sales_spmc_mdmc(const QString &spmc, const QString &spbh, QDate from, QDate end)
    : ReportWindow(u"商品进销明细表"_s)
{
    addText("st_1", {spmc, spbh, u"%1 至 %2"_s.arg(from.toString(Qt::ISODate), end.addDays(-1).toString(Qt::ISODate))});
    NameBox *party = addNames("ddlb_1", u"客户名称(&K)"_s, partyNames());
    DataWindow *lines = addList("dw_1", u"dw_stock_sales_spmc_mdmc"_s, {u"spjj"_s, u"jhje"_s});
    DataStore &rows = lines->store();

    const auto showParty = [&rows, this](const QString &khmc) {
        rows.filter(khmc.isEmpty() ? khmc : u"khmc = "_s + quoted(khmc));
        updatePrintedConditions();
    };
    const auto *inParty = new FieldEvents(party);
    connect(inParty, &FieldEvents::picked, this, showParty);
    connect(inParty, &FieldEvents::modified, this, [=] { showParty(party->currentText()); });
    addButton("cb_3", "refresh", u"全部(&A)"_s, [&rows, party, this] {
        party->clearEditText();
        rows.filter({});
        query();
    });
    addPrint("cb_1");
    addPreview("cb_2");
    addClose("cb_5");

    setQuery([=, &rows] { rows.retrieve({spmc, spbh, from, end}); });
    keepUpToDate();
}
