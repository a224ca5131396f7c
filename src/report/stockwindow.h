#pragma once
#include "report/reportwindow.h"
#include "report/stock.h"

/** A window with lists of stock. A double-click opens the purchases and sales of a product, see w_stock_sales_spmc. */
class StockWindow : public ReportWindow
{
    Q_OBJECT
protected:
    explicit StockWindow(const QString &title);
    DataWindow *addStock(const char *name, const QString &dataobject);
    static void retrieve(DataWindow *list, const StockQuery &query = {});
};

/** The stock of one warehouse, or of the products whose names contain a given text. */
class StockOfOne : public StockWindow
{
    Q_OBJECT
protected:
    /** names: a SELECT for the names that the field offers. */
    StockOfOne(const QString &title, const QString &caption, const QString &names,
               StockQuery (*queryFor)(const QString &name));
};

class w_stock_sales_query_mdmc : public StockOfOne
{
    Q_OBJECT
public:
    w_stock_sales_query_mdmc()
        : StockOfOne(QStringLiteral("仓库查询"), QStringLiteral("仓库(&W)"),
                     QStringLiteral("SELECT mdmc FROM stock_mdmc WHERE mdmc <> ''"),
                     [](const QString &mdmc) { return StockQuery{.mdmc = mdmc, .textsNeeded = 4}; })
    {
    }
};

class w_stock_sales_query_spmc : public StockOfOne
{
    Q_OBJECT
public:
    w_stock_sales_query_spmc()
        : StockOfOne(QStringLiteral("商品查询"), QStringLiteral("商品名称(&N)"),
                     QStringLiteral("SELECT DISTINCT spmc FROM commod"),
                     [](const QString &part) { return StockQuery{.spmc = u'%' + part + u'%', .textsNeeded = 4}; })
    {
    }
};
