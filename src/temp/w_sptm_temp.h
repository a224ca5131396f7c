#pragma once
#include "runtime/editwindow.h"

class BarcodeList;

/** Edits the barcodes of one product, and shows its data from the catalogue above them. */
class w_sptm_temp : public EditWindow
{
    Q_OBJECT
public:
    explicit w_sptm_temp(int id); // id: that of the product in commod

protected:
    bool isChanged() const override;
    void acceptText() override;
    bool save() override;

private:
    QString spmc, spbh;
    BarcodeList *barcodes;
};
