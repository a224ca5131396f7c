#pragma once
#include "system/cataloguewindow.h"

/**
 * The product catalogue. New products, names and barcodes are entered in the editor w_spmc_temp; all other columns can
 * also be changed in the list.
 */
class w_commod : public CatalogueWindow
{
    Q_OBJECT
public:
    w_commod();

protected:
    void write() override;

private:
    void cleanUp();
};
