#pragma once
#include "temp/catalogueeditor.h"

class BarcodeList;

/** The editor of a product and its barcodes. */
class w_spmc_temp : public CatalogueEditor
{
    Q_OBJECT
public:
    w_spmc_temp(DataStore &products, int row);

protected:
    void keyPressEvent(QKeyEvent *event) override;
    QString hintOf(const QWidget &control) const override;
    void acceptText() override;
    void updateDocuments(const QString &before) override;
    void storeRelated() override;

private:
    const QString number; // the product's number when the editor was opened
    BarcodeList *barcodes;
};
