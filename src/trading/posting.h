#pragma once
#include "runtime/sqlca.h"

// All of this belongs in the Transaction of a save.

/**
 * Carries a document on from its row in the cash book: into the journal, with what it is worth, and into the balance of
 * its party, with what that changes by.
 */
void post(const QString &bh, Decimal account_rec, Decimal change);

/** A name that was known when it was typed, and has been changed or deleted since: the save would bring it back. */
struct NameGone : Obstacle {
    explicit NameGone(const QString &name) : Obstacle(QStringLiteral("“%1”已改名或删除，请重新选择。").arg(name)) {}
};

/**
 * The party that is new on a document, or on one of the opening balances, joins the list of parties as one of that
 * kind. It comes before what was stored under the number is replaced. known: the parties when the document was begun;
 * throws NameGone.
 */
void keepParty(const QString &bh, const QString &khmc, const QString &flag, const QStringList &known);
