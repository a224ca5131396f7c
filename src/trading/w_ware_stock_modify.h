#pragma once
#include "trading/documenteditor.h"

class w_ware_stock_modify : public DocumentEditor
{
    Q_OBJECT
public:
    explicit w_ware_stock_modify(const QString &bh) : DocumentEditor(purchase, bh) {}
};
