#pragma once
#include "report/reportwindow.h"
#include "trading/goodskind.h"

/** The goods documents of one kind in a period, to open, print or delete, and the lines of the current one. */
class DocumentList : public ReportWindow
{
    Q_OBJECT
protected:
    /** deletionRefused replaces the usual message for operators who lack the right to delete such documents. */
    DocumentList(const QString &title, const GoodsKind &kind, const QString &deletionRefused = {});

private:
    void deleteCurrent(const QString &refusal);
    void printCurrent();

    DataWindow *documents;
};

class w_ware_sales_query_dj : public DocumentList
{
    Q_OBJECT
public:
    w_ware_sales_query_dj() : DocumentList(QStringLiteral("销售明细表（客户名称）"), sale) {}
};

class w_ware_stock_query_dj : public DocumentList
{
    Q_OBJECT
public:
    w_ware_stock_query_dj()
        : DocumentList(QStringLiteral("进货明细表（供货商）"), purchase, QStringLiteral("您没有进货管理操作权限!"))
    {
    }
};

class w_ware_sales_reback_dj : public DocumentList
{
    Q_OBJECT
public:
    w_ware_sales_reback_dj() : DocumentList(QStringLiteral("退货明细表（客户名称）"), salesReturn) {}
};

class w_ware_stock_reback_dj : public DocumentList
{
    Q_OBJECT
public:
    w_ware_stock_reback_dj() : DocumentList(QStringLiteral("退货明细表（供货商）"), purchaseReturn) {}
};
