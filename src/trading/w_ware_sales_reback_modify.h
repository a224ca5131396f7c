#pragma once
#include "trading/documenteditor.h"

class w_ware_sales_reback_modify : public DocumentEditor
{
    Q_OBJECT
public:
    explicit w_ware_sales_reback_modify(const QString &bh) : DocumentEditor(salesReturn, bh) {}
};
