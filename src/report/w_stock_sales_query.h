#pragma once
#include "report/reportwindow.h"

/** What came and went of each product in a period. */
class w_stock_sales_query : public ReportWindow
{
    Q_OBJECT
public:
    w_stock_sales_query();
};
