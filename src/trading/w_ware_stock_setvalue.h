#pragma once
#include "trading/goodswindow.h"

/** The stock that the business began with. */
class w_ware_stock_setvalue : public GoodsWindow
{
    Q_OBJECT
public:
    w_ware_stock_setvalue();

protected:
    bool opening() override;
    bool save() override;
    bool isChanged() const override;

private:
    QString storedDay;
};
