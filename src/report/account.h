#pragma once
#include "report/accountside.h"
#include "report/reportwindow.h"

/** The documents that changed the balance of one party, their goods lines, and the party's statement of account. */
class Account : public ReportWindow
{
    Q_OBJECT
protected:
    Account(const AccountSide &side, const QString &khmc);

private:
    void editCurrent();
    DataWindow *documents;
};

class w_report_cred : public Account
{
    Q_OBJECT
public:
    explicit w_report_cred(const QString &khmc) : Account(receivables, khmc) {}
};

class w_report_debt : public Account
{
    Q_OBJECT
public:
    explicit w_report_debt(const QString &khmc) : Account(payables, khmc) {}
};
