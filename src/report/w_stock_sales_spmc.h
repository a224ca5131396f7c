#pragma once
#include "report/reportwindow.h"

/** All purchases and sales of a product, and what its stock is worth. */
class w_stock_sales_spmc : public ReportWindow
{
    Q_OBJECT
public:
    /** product: the name alone or, for a part of its stock, the name, number, specification, colour and warehouse. */
    explicit w_stock_sales_spmc(const QStringList &product);
};
