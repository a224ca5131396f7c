#pragma once
#include "report/reportwindow.h"

/** The sales of each day in a period. */
class w_ware_sales_date : public ReportWindow
{
    Q_OBJECT
public:
    w_ware_sales_date();
};

/** The lines of one day's sales and returns. */
class w_ware_sales_date_mx : public ReportWindow
{
    Q_OBJECT
public:
    explicit w_ware_sales_date_mx(QDate day);
};
