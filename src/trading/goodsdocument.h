#pragma once
#include "runtime/value.h"
#include "trading/goodskind.h"
#include <QStringList>

class DataStore;
class GoodsLines;

/** A goods document beside its lines, as the books keep it. */
struct GoodsDocument {
    QString bh, khmc, ywy, empname, demo;
    QDateTime rq;
    Decimal value;       // of the goods; positive for a return too
    Decimal money, open; // that moved, and that the party's balance changes by; negative for a return
    QString money_char;  // the value in capitals
};

// How a document is kept. Each of these belongs in the Transaction of a save or a deletion.

void storeHeader(const GoodsKind &kind, const GoodsDocument &document);
void storeLines(const GoodsKind &kind, const QString &bh, const QDateTime &rq, const DataStore &lines);

/** Products, barcodes and option lists learn what is new in the lines that have just been stored. Throws NameGone. */
void keepCatalogue(const GoodsKind &kind, const QString &bh, const GoodsLines &lines);

/** Journal, cash book and the balance of the party. */
void post(const GoodsKind &kind, const GoodsDocument &document);

/** Takes away every row that bears the number of a goods or cash document. */
void removeDocument(const QString &bh);

/** What is stored under that number. Read twice, it tells whether somebody has changed the document meanwhile. */
QStringList storedTexts(const QString &bh);
