#pragma once
#include "trading/openingbalances.h"

/** What suppliers were owed when the books began. */
class w_report_debt_temp : public OpeningBalances
{
    Q_OBJECT
public:
    w_report_debt_temp() : OpeningBalances(QStringLiteral("期初应付款"), QStringLiteral("供货商")) {}
};
