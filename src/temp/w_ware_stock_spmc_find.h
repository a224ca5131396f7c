#pragma once
#include "temp/picklist.h"

/** Finds a product by a part of its name. */
class w_ware_stock_spmc_find : public PickList
{
    Q_OBJECT
public:
    explicit w_ware_stock_spmc_find(const QString &keyword) : PickList(PickListKind::products, keyword) {}
};
