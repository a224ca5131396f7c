#pragma once
#include "report/stockwindow.h"

/** All stock, by product or in detail. */
class w_stock_sales_group : public StockWindow
{
    Q_OBJECT
public:
    w_stock_sales_group();
};
