#pragma once
#include "temp/picklist.h"

/** The preset sale prices of the product in the opener's line. */
class w_commod_lsjchoose : public PickList
{
    Q_OBJECT
public:
    explicit w_commod_lsjchoose(const QString &keyword) : PickList(PickListKind::salePrices, keyword) {}
};
