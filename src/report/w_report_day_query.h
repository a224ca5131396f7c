#pragma once
#include "report/reportwindow.h"

/** The sales, purchases, receipts and payments of each day in a period, and the cash at the end of the day. */
class w_report_day_query : public ReportWindow
{
    Q_OBJECT
public:
    w_report_day_query();
};
