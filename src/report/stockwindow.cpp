#include "report/stockwindow.h"
#include "report/w_stock_sales_spmc.h"
#include "runtime/namebox.h"
#include "runtime/sqlca.h"
#include "xls/w_tipsabc.h"

using namespace Qt::StringLiterals;

StockWindow::StockWindow(const QString &title) : ReportWindow(title)
{
    offerToHide(u"是否隐藏库存数量为零的商品？"_s, u"sl <> 0"_s);
}

DataWindow *StockWindow::addStock(const char *name, const QString &dataobject)
{
    DataWindow *list = addList(name, dataobject, {u"spjj"_s, u"je"_s});
    onRowActivated(list, [list](int row) {
        QStringList product;
        for (const QString &column : {u"spmc"_s, u"spbh"_s, u"ggxh"_s, u"spys"_s, u"mdmc"_s})
            if (list->store().definition().column(column) >= 0)
                product << list->store().text(row, column);
        openWindowOn<w_stock_sales_spmc>(product);
    });
    return list;
}

void StockWindow::retrieve(DataWindow *list, const StockQuery &query)
{
    const BusyMessage message(u"正在统计库存,请稍候....."_s);
    DataStore &rows = list->store();
    rows.reset();
    rows.filter({});
    rows.sort(u"spmc A"_s);
    retrieveStock(rows, query);
}

StockOfOne::StockOfOne(const QString &title, const QString &caption, const QString &names,
                       StockQuery (*queryFor)(const QString &name))
    : StockWindow(title)
{
    NameBox *name = addNames("ddlb_1", caption, SQLCA.selectTexts(names));
    addQuery("cb_5");
    DataWindow *list = addStock("dw_1", u"dw_stock_in_detail"_s);
    list->setColumnVisible(u"spjj"_s, false);
    addHint("st_1", u"提示：双击商品名称查询进出仓库明细"_s);
    addSort("cb_1", u"sl A"_s);
    addFind("cb_2", u"spmc"_s);
    addPrint("cb_3");
    addClose("cb_4");
    setQuery([=] { retrieve(list, queryFor(name->currentText())); });
    name->setFocus();
}
