#pragma once
#include "trading/documententry.h"

/** Enters new sales. The remark shows what the customer already owes, and what the operator has typed for this sale. */
class w_ware_sales : public DocumentEntry
{
    Q_OBJECT
public:
    w_ware_sales() : DocumentEntry(sale)
    {
        setRefresh([this] { partyNamed(); }); // the customer may have paid meanwhile
    }

protected:
    void partyNamed() override;

private:
    QString customer, sum = QStringLiteral("0"); // the customer whose debt the remark shows, and that debt
};
