#pragma once
#include "trading/documentwindow.h"

/** The base of the windows that enter new goods documents, one after the other. */
class DocumentEntry : public DocumentWindow
{
    Q_OBJECT
protected:
    explicit DocumentEntry(const GoodsKind &kind);
    bool opening() override { return startDocument(); }
    bool save() override;
    bool afterSave() override;

private:
    bool startDocument(); // false if there is no number for it; the operator has been told
    /** Sets today's date, unless the operator has typed one for this document or, earlier today, for another. */
    void showToday();
    QDate dayTypedOn; // the date on which the operator last typed a day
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
