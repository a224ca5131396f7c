#pragma once
#include "runtime/value.h"
#include "trading/goodskind.h"
#include <QStringList>

class DataStore;
class GoodsLines;

/** A goods document without its lines, as it is stored. */
struct GoodsDocument {
    QString bh, khmc, ywy, empname, demo;
    QDateTime rq;
    Decimal value;         // value of the goods; positive for a return too
    Decimal money, unpaid; // money paid, and the rest, which changes the party's balance; a return reverses both signs
    QString money_char;    // the value in Chinese capitals, for print; negative for a return
};

// Call the functions that write inside the Transaction of a save or a deletion.

void storeHeader(const GoodsKind &kind, const GoodsDocument &document);
void storeLines(const GoodsKind &kind, const QString &bh, const QDateTime &rq, const DataStore &lines);

/**
 * Updates the catalogue from the lines that have just been stored: adds new products, barcodes, units, colours and
 * warehouses, and changes prices and other data of known products. Throws NameGone if a product has been renamed or
 * deleted there since it was entered.
 */
void updateCatalogue(const GoodsKind &kind, const QString &bh, const GoodsLines &lines);

/** Enters the document in the cash book and the journal, and changes the balance of its party. */
void post(const GoodsKind &kind, const GoodsDocument &document);

/** Deletes a goods or cash document with its lines and postings. */
void removeDocument(const QString &bh);

/** Returns all values of the stored document. If two calls differ, somebody has changed it in between. */
QStringList storedTexts(const QString &bh);
