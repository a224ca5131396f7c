#pragma once
#include "temp/choose.h"

/**
 * SQL for whether a row is of the product with that name and number, by default two arguments for the name and one for
 * the number. Products that share a name are told apart by their numbers.
 */
QString isOfProduct(const QString &row, const QString &spmc = QStringLiteral("?"),
                    const QString &spbh = QStringLiteral("?"));

// Nothing: no product has it, or several have.
std::optional<ChosenProduct> productWith(const QString &column, const QString &text); // as its spmc or spbh
std::optional<ChosenProduct> productWithBarcode(const QString &sptm);
/** The one whose barcode was typed last. A scanner types behind what stands there: "3" and "6901234567892". Only the
 * barcode: the catalogue doesn't know it. */
std::optional<ChosenProduct> scannedProduct(const QString &typed);

// What follows from changes in the catalogues. Each belongs in the Transaction of a save.

void numberRows(const QString &table); // idbh counts them from 1, new ones last
void settleProducts();                 // numbers them, and offers their units and colours to documents

/** Barcodes say what their product is like: from now on the connection tells them of each change in the catalogue. It
 * also knows the barcodes of a product: product_barcodes has them by its id. */
void keepBarcodesWithProducts();
