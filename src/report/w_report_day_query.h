#pragma once
#include "report/reportwindow.h"

/** What each day brought: sales, purchases, money in and out, and the cash at its end. */
class w_report_day_query : public ReportWindow
{
    Q_OBJECT
public:
    w_report_day_query();
};
