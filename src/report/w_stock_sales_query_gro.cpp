#include "report/w_stock_sales_query_gro.h"
#include "xls/w_tipsabc.h"
#include <QComboBox>

using namespace Qt::StringLiterals;

w_stock_sales_query_gro::w_stock_sales_query_gro() : ReportWindow(u"销售统计分析"_s)
{
    addPeriod();
    QComboBox *view = addChoice("ddlb_1", u"查询方式(&V)"_s, {u"按销售金额查询"_s, u"按客户查询"_s});
    addQuery("cb_6");
    const QStringList secret{u"xscb"_s, u"gro_pro"_s, u"gro_rate"_s};
    DataWindow *products = addList("dw_1", u"dw_sales_ranking"_s, secret);
    DataWindow *customers = addList("dw_2", u"dw_sales_ranking_by_customer"_s, secret);
    showOnly({products});
    addSort("cb_3", u"gro_rate D"_s);
    addFind("cb_1", u"spmc"_s);
    addPrint("cb_2");
    addClose("cb_5");
    offerToHide(u"是否过滤销售数量为零的商品？"_s, u"xssl <> 0"_s);

    setQuery([=, this] {
        const bool byCustomer = view->currentIndex() == 1;
        DataWindow *list = byCustomer ? customers : products;
        DataStore &rows = list->store();
        showOnly({list});
        const BusyMessage message(u"正在统计,请稍候....."_s);
        rows.reset();
        rows.filter({});
        rows.sort(byCustomer ? u"khje D, khmc, xsje D"_s : u"xsje D"_s);
        rows.retrieve({periodBegin(), periodEnd()});
    });
}
