#pragma once
#include "trading/documenteditor.h"

class w_ware_stock_reback_modify : public DocumentEditor
{
    Q_OBJECT
public:
    explicit w_ware_stock_reback_modify(const QString &bh) : DocumentEditor(purchaseReturn, bh) {}
};
