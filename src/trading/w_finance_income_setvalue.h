#pragma once
#include "trading/cashwindow.h"

/** The cash that the business began with. */
class w_finance_income_setvalue : public CashWindow
{
    Q_OBJECT
public:
    w_finance_income_setvalue();

protected:
    bool opening() override;
};
