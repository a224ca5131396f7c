#pragma once
#include "report/stockwindow.h"

class w_stock_sales_query_mdmc : public StockOfOne
{
    Q_OBJECT
public:
    w_stock_sales_query_mdmc()
        : StockOfOne(QStringLiteral("仓库查询"), QStringLiteral("仓库(&W)"),
                     QStringLiteral("SELECT mdmc FROM stock_mdmc WHERE mdmc <> ''"),
                     [](const QString &mdmc) { return StockQuery{.mdmc = mdmc, .texts = 4}; })
    {
    }
};
