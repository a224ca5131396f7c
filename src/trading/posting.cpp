#include "trading/posting.h"
#include "runtime/sqlca.h"

using namespace Qt::StringLiterals;

void post(const QString &bh, Decimal account_rec, Decimal change)
{
    SQLCA.execute(
        u"INSERT INTO bill_in_ex (bh, types, io_flag, rq, khmc, account_rec, ready_money, ywy, empname, demo) "
        "SELECT bh, types, io_flag, rq, khmc, ?, ready_money, ywy, empname, demo "
        "FROM cash_bill JOIN document_kinds USING (types) WHERE bh = ?"_s,
        account_rec, bh);
    if (!change.isZero())
        SQLCA.execute(u"INSERT INTO cred_debt (bh, types, rq, khmc, ready_money, ywy, empname, demo) "
                      "SELECT bh, types, rq, khmc, ?, ywy, empname, demo FROM cash_bill WHERE bh = ?"_s,
                      change, bh);
}

void keepParty(const QString &khmc, const QString &flag)
{
    if (!khmc.isEmpty())
        SQLCA.execute(u"INSERT OR IGNORE INTO clientml (khmc, flag) VALUES (?, ?)"_s, khmc, flag);
}
