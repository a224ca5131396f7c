#pragma once
#include "trading/documentwindow.h"

/** Enters new documents, one after the other. */
class DocumentEntry : public DocumentWindow
{
    Q_OBJECT
protected:
    explicit DocumentEntry(const GoodsKind &kind);
    bool opening() override { return startDocument(); }
    bool save() override;
    bool finished() override;

private:
    bool startDocument(); // false: there is no number for it, and the operator knows
    void showToday();     // unless the operator has typed a day for this document, or today for an earlier one
    QDate dayChosen;      // when he last did so
};

class w_ware_stock : public DocumentEntry
{
    Q_OBJECT
public:
    w_ware_stock() : DocumentEntry(purchase) {}
};

class w_ware_sales_reback : public DocumentEntry
{
    Q_OBJECT
public:
    w_ware_sales_reback() : DocumentEntry(salesReturn) {}
};

class w_ware_stock_reback : public DocumentEntry
{
    Q_OBJECT
public:
    w_ware_stock_reback() : DocumentEntry(purchaseReturn) {}
};
