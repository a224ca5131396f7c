#pragma once
#include "trading/documententry.h"

class w_ware_stock_reback : public DocumentEntry
{
    Q_OBJECT
public:
    w_ware_stock_reback() : DocumentEntry(purchaseReturn) {}
};
