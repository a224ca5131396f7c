#pragma once
#include "trading/documententry.h"

/** Sells goods; the remark tells what the customer already owes. */
class w_ware_sales : public DocumentEntry
{
    Q_OBJECT
public:
    w_ware_sales() : DocumentEntry(sale) {}

protected:
    void partyNamed() override;
};
