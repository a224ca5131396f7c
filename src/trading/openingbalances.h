#pragma once
#include "system/cataloguewindow.h"

class uo_comctl_datetime;

/** The base of the windows for what each party owed, or was owed, when the books began. */
class OpeningBalances : public CatalogueWindow
{
    Q_OBJECT
protected:
    /** types is the kind of the balances, and also their document number; party is clientml.flag of a new party. */
    OpeningBalances(const QString &types, const QString &party);
    bool opening() override;
    bool save() override;
    void write() override;

private:
    QDateTime beginning() const; // the day on which the books begin
    void addBalance();
    void enterPressed(int row, const QString &column);

    const QString types, party;
    QStringList known; // all parties when the window was opened; see addPartyIfNew()
    uo_comctl_datetime *day;
};

/** What customers owed when the books began. */
class w_report_cred_temp : public OpeningBalances
{
    Q_OBJECT
public:
    w_report_cred_temp() : OpeningBalances(QStringLiteral("期初应收款"), QStringLiteral("客户")) {}
};

/** What suppliers were owed when the books began. */
class w_report_debt_temp : public OpeningBalances
{
    Q_OBJECT
public:
    w_report_debt_temp() : OpeningBalances(QStringLiteral("期初应付款"), QStringLiteral("供货商")) {}
};
