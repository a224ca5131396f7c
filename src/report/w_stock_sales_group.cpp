#include "report/w_stock_sales_group.h"
#include "report/w_stock_sales_query.h"
#include <QComboBox>

using namespace Qt::StringLiterals;

w_stock_sales_group::w_stock_sales_group() : StockWindow(u"库存一览表"_s)
{
    QComboBox *view = addChoice("ddlb_1", u"查询方式(&V)"_s, {u"按商品名称查询"_s, u"按商品明细查询"_s});
    addQuery("cb_1");
    DataWindow *products = addStock("dw_1", u"dw_stock_by_name"_s);
    DataWindow *details = addStock("dw_2", u"dw_stock_in_detail"_s);
    showOnly({products});
    addHint("st_2", u"提示：双击选中行可查询商品进出仓库明细"_s);
    addButton("cb_7", "stock", u"仓库查询(&W)"_s, [] { openWindow<w_stock_sales_query_mdmc>(); });
    addButton("cb_8", "summary", u"进销存汇总(&T)"_s, [] { openWindow<w_stock_sales_query>(); });
    addSort("cb_2", u"sl A,spmc A"_s);
    addFind("cb_3", u"spmc"_s);
    addPrint("cb_4");
    addClose("cb_5");
    setQuery([=, this] {
        DataWindow *list = view->currentIndex() == 0 ? products : details;
        showOnly({list});
        retrieve(list);
    });
    products->setFocus();
}
