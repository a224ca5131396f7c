#pragma once
#include "trading/cashwindow.h"

class QComboBox;

/** What documents of money that comes in, and of money that goes out, don't share. */
struct CashSide {
    QString verb;    // 收 or 付, in all texts
    QString io_flag; // the direction in the journal, which tells its kinds
    QString party;   // what a new party is
};
extern const CashSide cashIncome, cashOutlay;

/** Enters cash documents, one after the other, or changes the stored one whose number it is opened with. */
class CashEntry : public CashWindow
{
    Q_OBJECT
protected:
    explicit CashEntry(const CashSide &side);
    bool opening(const QString &bh) override;
    void fill(const CashDocument &document) override;
    CashDocument document() const override;
    bool isComplete() override;
    void book(const CashDocument &document) override { post(document); }
    bool finished() override;

private:
    bool startDocument(); // false: there is no number for it, and the operator knows

    const CashSide &side;
    QComboBox *kindBox;
    NumberBox *money;
};
