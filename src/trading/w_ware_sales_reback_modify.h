#pragma once
#include "trading/documenteditor.h"

class w_ware_sales_reback_modify : public DocumentEditor
{
    Q_OBJECT
public:
    w_ware_sales_reback_modify() : DocumentEditor(salesReturn) {}
};
