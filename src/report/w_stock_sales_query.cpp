#include "report/w_stock_sales_query.h"
#include "report/w_stock_sales_spmc_mdmc.h"

using namespace Qt::StringLiterals;

w_stock_sales_query::w_stock_sales_query() : ReportWindow(u"商品进销存汇总表"_s)
{
    addPeriod();
    addQuery("cb_6");
    DataWindow *products = addList("dw_1", u"dw_stock_sales_query"_s, {u"jhje"_s});
    addHint("st_1", u"提示：双击选中行可查询商品在此期间的进销明细"_s);
    addSort("cb_3", u"spmc A"_s);
    addFind("cb_1", u"spmc"_s);
    addPrint("cb_2");
    addClose("cb_5");

    setQuery(products);
    const DataStore &rows = products->store();
    const auto showMovements = [=, &rows, this](int row) {
        openWindowOn<w_stock_sales_spmc_mdmc>(rows.text(row, u"spmc"_s), rows.text(row, u"spbh"_s), periodBegin(),
                                              periodEnd());
    };
    onRowActivated(products, showMovements, Anywhere);
}
