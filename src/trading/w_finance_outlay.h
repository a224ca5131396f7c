#pragma once
#include "trading/cashentry.h"

/** Money that goes out without goods. */
class w_finance_outlay : public CashEntry
{
    Q_OBJECT
public:
    explicit w_finance_outlay(const QString &bh = {}) : CashEntry(cashOutlay, bh) {}
};
