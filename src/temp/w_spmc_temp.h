#pragma once
#include "temp/catalogueeditor.h"

class BarcodeList;

/** Enters a product with its barcodes, or changes one. */
class w_spmc_temp : public CatalogueEditor
{
    Q_OBJECT
public:
    w_spmc_temp(DataStore &products, int row);

protected:
    void keyPressEvent(QKeyEvent *event) override;
    QString hintOf(const QWidget &control) const override;
    void acceptText() override;
    void carry(const QString &before) override;
    void storeMore() override;

private:
    const QString number; // of the product before
    BarcodeList *barcodes;
};
