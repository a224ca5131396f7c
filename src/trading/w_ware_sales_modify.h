#pragma once
#include "runtime/hintline.h"
#include "trading/documenteditor.h"

class w_ware_sales_modify : public DocumentEditor
{
    Q_OBJECT
public:
    explicit w_ware_sales_modify(const QString &bh) : DocumentEditor(sale, bh) { st_2->holdStill(); }
};
