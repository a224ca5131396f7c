#pragma once
#include "trading/cashentry.h"

/** Money that comes in without goods. */
class w_finance_income : public CashEntry
{
    Q_OBJECT
public:
    explicit w_finance_income(const QString &bh = {}) : CashEntry(cashIncome, bh) {}
};
