#pragma once
#include "temp/picklist.h"

/** The barcodes of the product in the opener's line. */
class w_ware_stock_sptm_find : public PickList
{
    Q_OBJECT
public:
    explicit w_ware_stock_sptm_find(const QString &keyword) : PickList(PickListKind::barcodes, keyword) {}
};
