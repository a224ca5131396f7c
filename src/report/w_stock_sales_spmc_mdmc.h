#pragma once
#include "report/reportwindow.h"

/** The purchases and sales of one product in a period, with all parties or with one. */
class w_stock_sales_spmc_mdmc : public ReportWindow
{
    Q_OBJECT
public:
    /** end: the day after the last day. */
    w_stock_sales_spmc_mdmc(const QString &spmc, const QString &spbh, QDate from, QDate end);
};
