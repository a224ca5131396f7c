#pragma once
#include "trading/openingbalances.h"

/** What customers owed when the books began. */
class w_report_cred_temp : public OpeningBalances
{
    Q_OBJECT
public:
    w_report_cred_temp() : OpeningBalances(QStringLiteral("期初应收款"), QStringLiteral("客户")) {}
};
