#pragma once
#include "trading/documententry.h"

class w_ware_sales_reback : public DocumentEntry
{
    Q_OBJECT
public:
    w_ware_sales_reback() : DocumentEntry(salesReturn) {}
};
