#pragma once
#include "runtime/sqlca.h"

// Call these functions inside the Transaction of a save.

/**
 * Posts a document that is already in the cash book: enters it in the journal with its value account_rec, and changes
 * the balance of its party by change.
 */
void post(const QString &bh, Decimal account_rec, Decimal change);

/**
 * Thrown if a product or party was renamed or deleted after its name was entered in the document. The save would add
 * the old name again.
 */
struct NameGone : Obstacle {
    explicit NameGone(const QString &name) : Obstacle(QStringLiteral("“%1”已改名或删除，请重新选择。").arg(name)) {}
};

/**
 * Adds the party khmc of a document or an opening balance to the list of parties, with the given flag, if it is new.
 * known: the names of all parties when khmc was entered. Throws NameGone if khmc is one of them but has left the list.
 * If the document stored under bh already has this party, does nothing, even if the party has left the list. So call
 * this before that document is replaced.
 */
void addPartyIfNew(const QString &bh, const QString &khmc, const QString &flag, const QStringList &known);
