#pragma once
#include "temp/choose.h"

/**
 * Returns an SQL condition that is true for the rows of one product. row is their table or its alias; spmc and spbh are
 * SQL expressions for the product's name and number. By default the statement takes three arguments for them: the name,
 * the name again, and the number. The number counts only if several products share the name.
 */
QString isOfProduct(const QString &row, const QString &spmc = QStringLiteral("?"),
                    const QString &spbh = QStringLiteral("?"));

// These return nothing if no product matches, or several do.
std::optional<FoundProduct> productWith(const QString &column, const QString &text); // column: spmc or spbh
std::optional<FoundProduct> productWithBarcode(const QString &sptm);
/**
 * Finds the barcode at the end of a text and returns its product. A scanner types behind what the field already holds:
 * "3" and a scan of 6901234567892 make "36901234567892". For an unknown barcode only sptm is set. Returns nothing if
 * the text doesn't end with a barcode.
 */
std::optional<FoundProduct> scannedProduct(const QString &typed);

// To be called after a change of a catalogue, in the Transaction that saves it.

void numberRows(const QString &table); // sets idbh to 1, 2, 3…; rows without a number come last
void afterProductsChanged();           // numbers the products, and adds their units and colours to the option lists

/**
 * Creates a trigger and a view for this connection only. When a product's data change, except for its name, the trigger
 * changes the copies in the rows of its barcodes. The view product_barcodes holds the barcodes of all products in the
 * catalogue, with the product's id in the column product.
 */
void provideProductBarcodes();
