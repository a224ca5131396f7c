#pragma once
#include "runtime/editwindow.h"

class BarcodeList;

/** The barcodes of one product, below what the catalogue says of it. */
class w_sptm_temp : public EditWindow
{
    Q_OBJECT
public:
    explicit w_sptm_temp(int id); // of the product

protected:
    bool isChanged() const override;
    void acceptText() override;
    bool save() override;

private:
    QString spmc, spbh;
    BarcodeList *barcodes;
};
