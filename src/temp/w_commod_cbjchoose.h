#pragma once
#include "temp/picklist.h"

/** What the product in the opener's line was bought for, the latest purchase first. */
class w_commod_cbjchoose : public PickList
{
    Q_OBJECT
public:
    explicit w_commod_cbjchoose(const QString &keyword) : PickList(PickListKind::costPrices, keyword) {}
};
