#pragma once
#include "runtime/hintline.h"
#include "trading/documentwindow.h"

/** The base of the windows that change a stored goods document. */
class DocumentEditor : public DocumentWindow
{
    Q_OBJECT
protected:
    DocumentEditor(const GoodsKind &kind, const QString &bh);
    bool opening() override;
    bool isChanged() const override;
    bool save() override;
    bool afterSave() override;

private:
    QStringList fields() const; // texts of the fields above and below the lines

    QStringList stored; // fields() when the document was opened or saved
};

class w_ware_sales_modify : public DocumentEditor
{
    Q_OBJECT
public:
    explicit w_ware_sales_modify(const QString &bh) : DocumentEditor(sale, bh) { hint->holdStill(); }
};

class w_ware_stock_modify : public DocumentEditor
{
    Q_OBJECT
public:
    explicit w_ware_stock_modify(const QString &bh) : DocumentEditor(purchase, bh) {}
};

class w_ware_sales_reback_modify : public DocumentEditor
{
    Q_OBJECT
public:
    explicit w_ware_sales_reback_modify(const QString &bh) : DocumentEditor(salesReturn, bh) {}
};

class w_ware_stock_reback_modify : public DocumentEditor
{
    Q_OBJECT
public:
    explicit w_ware_stock_reback_modify(const QString &bh) : DocumentEditor(purchaseReturn, bh) {}
};
