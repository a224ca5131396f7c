#pragma once
#include "runtime/hintline.h"
#include "trading/documenteditor.h"

class w_ware_sales_modify : public DocumentEditor
{
    Q_OBJECT
public:
    w_ware_sales_modify() : DocumentEditor(sale) { st_2->holdStill(); }
};
