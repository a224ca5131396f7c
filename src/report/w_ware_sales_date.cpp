#include "report/w_ware_sales_date.h"
#include "runtime/namebox.h"
#include "temp/choose.h"
#include "trading/goodskind.h"

using namespace Qt::StringLiterals;

w_ware_sales_date::w_ware_sales_date() : ReportWindow(u"销售日报表"_s)
{
    addPeriod();
    addQuery("cb_6");
    DataWindow *days = addList("dw_1", u"dw_sales_days"_s, {u"je_cha"_s});
    addHint("st_1", u"提示：双击选中行可查询当日销售明细"_s);
    addSort("cb_3", u"rq D"_s);
    addPrint("cb_2");
    addClose("cb_5");

    setQuery(days);
    const DataStore &rows = days->store();
    onRowActivated(days, [&rows](int row) { openWindowOn<w_ware_sales_date_mx>(rows.value(row, u"rq"_s).day()); });
}

w_ware_sales_date_mx::w_ware_sales_date_mx(QDate day) : ReportWindow(u"销售日报明细表"_s)
{
    addText("t_2", {u"销售日期："_s + day.toString(Qt::ISODate)});
    NameBox *customer = addNames("ddlb_1", sale.side.partyCaption, partyNames(sale.side.party));
    DataWindow *lines = addList("dw_1", u"dw_sales_lines"_s);
    DataStore &rows = lines->store();
    for (const QString &figure : {u"je_sum"_s, u"je_income"_s}) // without a width: only their totals appear
        lines->setColumnVisible(figure, true);
    addQuery("cb_1", [=, &rows] { rows.filter(u"khmc = "_s + quoted(customer->currentText())); });
    addPrint("cb_3");
    addPreview("cb_2");
    addClose("cb_5");

    setQuery([=, &rows] { rows.retrieve({{}, day, day.addDays(1), u"%"_s, {}}); });
    keepUpToDate();
    customer->setFocus();
}
