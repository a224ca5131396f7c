#pragma once
#include "runtime/value.h"
#include "trading/goodskind.h"

/** A goods document beside its lines, with the amounts as the operator sees them: positive for a return too. */
struct GoodsDocument {
    QString bh, khmc, ywy, empname, demo;
    QDateTime rq;
    std::optional<Decimal> goods; // what all lines are worth
    Decimal money;                // what was paid

    Decimal value() const { return goods.value_or(0).rounded(2); }
    Decimal open() const { return value() - money; } // what the party's balance changes by, or a return takes off it
};

// How a document is kept. Each of these belongs in the Transaction of a save or a deletion.

void storeHeader(const GoodsKind &kind, const GoodsDocument &document, const QString &money_char);
void storeLines(const GoodsKind &kind, const QString &bh, const QDateTime &rq, const DataStore &lines);

/** Products, barcodes and option lists learn from the stored lines. */
void keepCatalogue(const GoodsKind &kind, const QString &bh);

/** Journal, cash book, the party and its balance. */
void post(const GoodsKind &kind, const GoodsDocument &document);

/** Takes away every row that bears the number of a goods or cash document. */
void removeDocument(const QString &bh);
