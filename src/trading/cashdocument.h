#pragma once
#include "runtime/decimal.h"
#include <QDateTime>

/** A row of the cash book that an operator keeps by hand: money without goods, or the opening cash. */
struct CashDocument {
    QString bh, types;
    QDateTime rq;
    QString khmc = {};
    Decimal account_rec = 0, ready_money = 0; // what is booked, and the money that moved
    QString ywy, empname;

    bool operator==(const CashDocument &) const = default;
};

std::optional<CashDocument> storedCashDocument(const QString &bh);

// Both belong in the Transaction of a save.

/** Takes the place of whatever is stored under its number, postings included. */
void storeCashDocument(const CashDocument &document, const QString &money_char);
void post(const CashDocument &document);

/** Tells the operator what has been booked to the party's account, if anything has. */
void tellPosting(const CashDocument &document);
