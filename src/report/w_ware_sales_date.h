#pragma once
#include "report/reportwindow.h"

/** What each day of a period sold. */
class w_ware_sales_date : public ReportWindow
{
    Q_OBJECT
public:
    w_ware_sales_date();
};

/** The lines that one day sold. */
class w_ware_sales_date_mx : public ReportWindow
{
    Q_OBJECT
public:
    explicit w_ware_sales_date_mx(QDate day);
};
