#pragma once
#include "report/stockwindow.h"

class w_stock_sales_query_spmc : public StockOfOne
{
    Q_OBJECT
public:
    w_stock_sales_query_spmc()
        : StockOfOne(QStringLiteral("商品查询"), QStringLiteral("商品名称(&N)"),
                     QStringLiteral("SELECT DISTINCT spmc FROM commod"),
                     [](const QString &part) { return StockQuery{.spmc = u'%' + part + u'%', .texts = 4}; })
    {
    }
};
