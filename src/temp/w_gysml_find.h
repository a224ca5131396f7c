#pragma once
#include "temp/picklist.h"

/** Finds a customer, a supplier, or an income or expense item. */
class w_gysml_find : public PickList
{
    Q_OBJECT
public:
    explicit w_gysml_find(const QString &keyword) : PickList(PickListKind::parties, keyword) {}
};
