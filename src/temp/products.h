#pragma once
#include <QString>

// What follows from changes in the catalogues. Each belongs in the Transaction of a save.

void numberRows(const QString &table); // idbh counts them from 1, new ones last
void settleProducts();                 // numbers them, and offers their units and colours to documents

/** Barcodes say what their product is like: from now on the connection tells them of each change in the catalogue. */
void keepBarcodesWithProducts();
