#pragma once
#include "system/cataloguewindow.h"
#include "temp/choose.h"

/** All barcodes, each with the product that it stands for. */
class w_spmc_modify : public CatalogueWindow
{
    Q_OBJECT
public:
    w_spmc_modify();

protected:
    void write() override;
    bool save() override;

private:
    void describe(int row, const FoundProduct &product); // copies the product's data into the row
    void enterPressed(int row, const QString &column);
    void findDouble();
};
