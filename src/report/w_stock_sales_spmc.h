#pragma once
#include "report/reportwindow.h"

/** How a product came into stock and left it, and what the stock is worth. */
class w_stock_sales_spmc : public ReportWindow
{
    Q_OBJECT
public:
    /** By its name, or one detail of it: name, number, specification, colour and warehouse. */
    explicit w_stock_sales_spmc(const QStringList &product);
};
