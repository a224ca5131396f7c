#pragma once
#include "trading/cashentry.h"

/** Money that goes out without goods. */
class w_finance_outlay : public CashEntry
{
    Q_OBJECT
public:
    w_finance_outlay() : CashEntry(cashOutlay) {}
};
