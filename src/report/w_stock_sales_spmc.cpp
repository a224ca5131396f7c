#include "report/w_stock_sales_spmc.h"
#include "trading/f_cbj_info.h"

using namespace Qt::StringLiterals;

/**
 * Returns what the stock is worth at the prices of the latest purchases. They have the highest rowId(), whichever way
 * the operator has sorted the list.
 */
static Decimal worthOf(const DataStore &movements)
{
    std::map<int, int, std::greater<>> latest;
    for (int row = 0; row < movements.rowCount(); ++row)
        latest[movements.rowId(row)] = row;
    StockWorth worth(movements.evaluate(u"compute_2"_s).number().value_or(0));
    for (const auto &[place, row] : latest)
        worth.add(movements.number(row, u"jhsl"_s).value_or(0), movements.number(row, u"spjj"_s).value_or(0));
    return worth.total();
}

w_stock_sales_spmc::w_stock_sales_spmc(const QStringList &product) : ReportWindow(u"商品进出仓库明细"_s)
{
    addText("st_1", product);
    DataWindow *list = addList(product.size() == 1 ? "dw_1" : "dw_3", u"dw_stock_movements"_s, {u"spjj"_s, u"jhje"_s});
    addSort("cb_2", u"sl A,spmc A"_s);
    addPrint("cb_3");
    addClose("cb_4");

    std::vector<Value> arguments;
    for (const QString &text : product)
        arguments.push_back(text.isEmpty() ? u""_s : text);
    arguments.resize(5); // null matches any number, specification, colour and warehouse
    setQuery([=] {
        list->store().retrieve(arguments);
        list->store().setText(u"t_4"_s, worthOf(list->store()).toString(2));
    });
    keepUpToDate();
}
