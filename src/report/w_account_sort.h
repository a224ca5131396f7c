#pragma once
#include "report/reportwindow.h"

/** A summary of the business: receipts, payments and changes of balances this month, last month and in all. */
class w_account_sort : public ReportWindow
{
    Q_OBJECT
public:
    w_account_sort();
};
