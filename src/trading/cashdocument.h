#pragma once
#include "runtime/decimal.h"
#include <QDateTime>

/** A row of the cash book that belongs to no goods document: a receipt, a payment or the opening cash. */
struct CashDocument {
    QString bh, types;
    QDateTime rq;
    QString khmc = {};
    Decimal account_rec = 0, ready_money = 0; // the amount due, and the money paid
    QString ywy, empname;

    bool operator==(const CashDocument &) const = default;
};

std::optional<CashDocument> storedCashDocument(const QString &bh);

// Call the next two functions inside the Transaction of a save.

/**
 * Stores the document in the cash book, after deleting what is stored under its number, postings included. money_char
 * is ready_money in Chinese capitals.
 */
void storeCashDocument(const CashDocument &document, const QString &money_char);
/** Enters the stored document in the journal and changes the balance of its party. Not for the opening cash. */
void post(const CashDocument &document);

/** Tells the operator how the document has changed the balance of its party, if it has. */
void tellPosting(const CashDocument &document);
