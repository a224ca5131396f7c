#pragma once
#include "report/reportwindow.h"

/** The purchases and sales of each product that was traded in a period, and its stock before and after. */
class w_stock_sales_query : public ReportWindow
{
    Q_OBJECT
public:
    w_stock_sales_query();
};
