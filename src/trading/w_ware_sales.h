#pragma once
#include "trading/documententry.h"

/** Sells goods. The remark is the customer's: another one begins with a new one, which tells what he already owes. */
class w_ware_sales : public DocumentEntry
{
    Q_OBJECT
public:
    w_ware_sales() : DocumentEntry(sale) {}

protected:
    void partyNamed() override;

private:
    QString customer; // whose remark it is
};
