#pragma once
#include "report/reportwindow.h"
#include "trading/goodskind.h"

/** The lines of all goods documents of one kind in a period, for the products whose names contain a given text. */
class LineList : public ReportWindow
{
    Q_OBJECT
protected:
    LineList(const QString &title, const GoodsKind &kind);
};

class w_ware_sales_query : public LineList
{
    Q_OBJECT
public:
    w_ware_sales_query() : LineList(QStringLiteral("销售明细表（商品名称）"), sale) {}
};

class w_ware_stock_query : public LineList
{
    Q_OBJECT
public:
    w_ware_stock_query() : LineList(QStringLiteral("进货明细表（商品名称）"), purchase) {}
};

class w_ware_sales_reback_h : public LineList
{
    Q_OBJECT
public:
    w_ware_sales_reback_h() : LineList(QStringLiteral("退货明细表（商品名称）"), salesReturn) {}
};

class w_ware_stock_reback_h : public LineList
{
    Q_OBJECT
public:
    w_ware_stock_reback_h() : LineList(QStringLiteral("退货明细表（商品名称）"), purchaseReturn) {}
};
