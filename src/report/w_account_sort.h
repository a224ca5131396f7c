#pragma once
#include "report/reportwindow.h"

/** The business at a glance: what came in and went out this month, last month and ever. */
class w_account_sort : public ReportWindow
{
    Q_OBJECT
public:
    w_account_sort();
};
