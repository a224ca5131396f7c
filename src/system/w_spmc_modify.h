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
    void describe(int row, const ChosenProduct &product); // says what the product of the row is like
    void enterPressed(int row, const QString &column);
    void findDouble();
};
