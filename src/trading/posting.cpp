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

void addPartyIfNew(const QString &bh, const QString &khmc, const QString &flag, const QStringList &known)
{
    const QString isThere = u"SELECT EXISTS (SELECT 1 FROM clientml WHERE khmc = ?) "
                            "OR EXISTS (SELECT 1 FROM cash_bill WHERE khmc = ? AND bh = ?) "
                            "OR EXISTS (SELECT 1 FROM cred_debt WHERE khmc = ? AND bh = ?)"_s;
    if (khmc.isEmpty() || SQLCA.selectValue<int>(isThere, khmc, khmc, bh, khmc, bh))
        return;
    if (known.contains(khmc))
        throw NameGone(khmc);
    SQLCA.execute(u"INSERT INTO clientml (khmc, flag) VALUES (?, ?)"_s, khmc, flag);
}
