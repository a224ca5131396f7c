#pragma once
#include "trading/documententry.h"

/** Sells goods. The remark tells what the customer already owes, beside what the operator has typed for this sale. */
class w_ware_sales : public DocumentEntry
{
    Q_OBJECT
public:
    w_ware_sales() : DocumentEntry(sale)
    {
        follow([this] { partyNamed(); }); // he may have paid meanwhile
    }

protected:
    void partyNamed() override;

private:
    QString customer, sum = QStringLiteral("0"); // whom the remark tells of, and what he owes
};
