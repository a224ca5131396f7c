#pragma once
#include "trading/documententry.h"

class w_ware_stock : public DocumentEntry
{
    Q_OBJECT
public:
    w_ware_stock() : DocumentEntry(purchase) {}
};
