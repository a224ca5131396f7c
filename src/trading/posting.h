#pragma once
#include "runtime/decimal.h"

// All of this belongs in the Transaction of a save.

/**
 * Carries a document on from its row in the cash book: into the journal, with what it is worth, and into the balance of
 * its party, with what that changes by.
 */
void post(const QString &bh, Decimal account_rec, Decimal change);

/** A new party joins the list of parties as one of that kind. There may be no name. */
void keepParty(const QString &khmc, const QString &flag);
