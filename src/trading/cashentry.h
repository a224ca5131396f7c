#pragma once
#include "trading/cashwindow.h"

class QComboBox;

/** What differs between documents of money received and of money paid. */
struct CashSide {
    QString verb;                // 收 (receive) or 付 (pay), a part of captions and messages
    QString io_flag;             // selects the kinds on offer; see DocumentKind
    QString party;               // clientml.flag of a new party: 客户 or 供货商
    QString debts;               // hint that tells which kind to choose when a debt is paid
    std::function<void()> enter; // opens the window for new documents
};
extern const CashSide cashIncome, cashOutlay;

/** The base of the windows for cash documents. Changes the stored document bh, or enters new ones if bh is empty. */
class CashEntry : public CashWindow
{
    Q_OBJECT
protected:
    CashEntry(const CashSide &side, const QString &bh);
    bool opening() override;
    void fill(const CashDocument &document) override;
    CashDocument document() const override;
    bool save() override;
    bool isComplete() override;
    void book(const CashDocument &document) override { post(document); }
    bool afterSave() override;

private:
    void explain();       // shows a hint on what the chosen kind changes in the party's balance
    bool startDocument(); // false if there is no number for it; the operator has been told

    const CashSide &side;
    const QString given; // number of the stored document; empty if the window enters new ones
    QComboBox *kindBox;
    NumberBox *money;
};

/** Money that comes in without goods. */
class w_finance_income : public CashEntry
{
    Q_OBJECT
public:
    explicit w_finance_income(const QString &bh = {}) : CashEntry(cashIncome, bh) {}
};

/** Money that goes out without goods. */
class w_finance_outlay : public CashEntry
{
    Q_OBJECT
public:
    explicit w_finance_outlay(const QString &bh = {}) : CashEntry(cashOutlay, bh) {}
};
