#pragma once
#include "report/accountside.h"
#include "report/reportwindow.h"

/** What each party owes or is owed. */
class Balances : public ReportWindow
{
    Q_OBJECT
protected:
    explicit Balances(const AccountSide &side);
};

class w_report_cred_group : public Balances
{
    Q_OBJECT
public:
    w_report_cred_group() : Balances(receivables) {}
};

class w_report_debt_group : public Balances
{
    Q_OBJECT
public:
    w_report_debt_group() : Balances(payables) {}
};
