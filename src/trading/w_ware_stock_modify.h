#pragma once
#include "trading/documenteditor.h"

class w_ware_stock_modify : public DocumentEditor
{
    Q_OBJECT
public:
    w_ware_stock_modify() : DocumentEditor(purchase) {}
};
