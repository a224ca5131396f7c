#pragma once
#include "report/reportwindow.h"

/** The documents of one day, of all parties or of one. */
class w_report_day_query_mx : public ReportWindow
{
    Q_OBJECT
public:
    explicit w_report_day_query_mx(QDate day);
};
