#include "trading/cashdocument.h"
#include "runtime/messages.h"
#include "runtime/sqlca.h"
#include "trading/documentkind.h"
#include "trading/goodsdocument.h"
#include "trading/posting.h"

using namespace Qt::StringLiterals;

/** Returns the amount by which the document changes the balance of its party. */
static Decimal change(const CashDocument &d)
{
    const DocumentKind &kind = *documentKind(d.types);
    return (kind.postsUnpaidRest ? d.account_rec : 0) + (kind.settles() ? -d.ready_money : d.ready_money);
}

std::optional<CashDocument> storedCashDocument(const QString &bh)
{
    const auto row = SQLCA.selectOne<QString, QDateTime, QString, Decimal, Decimal, QString, QString>(
        u"SELECT types, rq, khmc, account_rec, ready_money, ywy, empname FROM cash_bill WHERE bh = ?"_s, bh);
    if (!row)
        return {};
    const auto &[types, rq, khmc, account_rec, ready_money, ywy, empname] = *row;
    return CashDocument{bh, types, rq, khmc, account_rec, ready_money, ywy, empname};
}

void storeCashDocument(const CashDocument &d, const QString &money_char)
{
    removeDocument(d.bh);
    SQLCA.execute(u"INSERT INTO cash_bill (bh, types, rq, khmc, account_rec, ready_money, money_char, ywy, empname) "
                  "VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)"_s,
                  d.bh, d.types, d.rq, d.khmc, d.account_rec, d.ready_money, money_char, d.ywy, d.empname);
}

void post(const CashDocument &d) { post(d.bh, d.account_rec, change(d)); }

void tellPosting(const CashDocument &d)
{
    const Decimal booked = change(d);
    if (booked.isZero())
        return;
    const DocumentKind &kind = *documentKind(d.types);
    const QString what = kind.postsUnpaidRest ? u"结余金额"_s
                         : !kind.settles()    ? u"借款"_s
                         : kind.income        ? u"收款"_s
                                              : QString();
    inform(kind.postsUnpaidRest && booked.isNegative() ? u"提示"_s : QString(),
           what + (booked.isNegative() ? u"已冲减"_s : u"已计入"_s) +
               (kind.ledger == Ledger::Receivable ? u"应收帐款!"_s : u"应付帐款!"_s),
           kind.notice);
}
