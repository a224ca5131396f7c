#pragma once
#include "report/reportwindow.h"

/** What sold best in a period and what it earned, by product or by customer. */
class w_stock_sales_query_gro : public ReportWindow
{
    Q_OBJECT
public:
    w_stock_sales_query_gro();
};
