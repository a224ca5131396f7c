#pragma once
#include "trading/cashwindow.h"

class QComboBox;

/** What documents of money that comes in, and of money that goes out, don't share. */
struct CashSide {
    QString verb;                // 收 or 付, in all texts
    QString io_flag;             // the direction in the journal, which tells its kinds
    QString party;               // what a new party is
    QString debts;               // tells which kind pays them
    std::function<void()> enter; // new documents, in their window
};
extern const CashSide cashIncome, cashOutlay;

/** Enters cash documents, one after the other, or changes the stored one whose number it is given. */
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
    bool finished() override;

private:
    void explain();       // what the chosen kind does
    bool startDocument(); // false: there is no number for it, and the operator knows

    const CashSide &side;
    const QString given; // the number; none: it enters new ones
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
