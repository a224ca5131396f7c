#include "trading/cashdocument.h"
#include "runtime/messages.h"
#include "runtime/sqlca.h"
#include "trading/documentkind.h"
#include "trading/goodsdocument.h"
#include "trading/posting.h"

using namespace Qt::StringLiterals;

namespace
{
/** What a kind books to its party's account, and says of it. */
struct CashKind {
    QString types;
    bool hasValue; // books what stays open of its value; otherwise the money itself
    QString what;
    QMessageBox::Icon icon;
};
constexpr auto warning = QMessageBox::Warning, information = QMessageBox::Information;

// clang-format off
const CashKind kinds[] = {
    {u"营业收入"_s, true,  u"结余金额"_s, warning},
    {u"其他收入"_s, true,  u"结余金额"_s, warning},
    {u"收回欠款"_s, false, u"收款"_s,     warning},
    {u"预收货款"_s, false, u"收款"_s,     warning},
    {u"借入款项"_s, false, u"借款"_s,     warning},
    {u"营业费用"_s, true,  u"结余金额"_s, information},
    {u"其他费用"_s, true,  u"结余金额"_s, information},
    {u"支付欠款"_s, false, {},            warning},
    {u"预付货款"_s, false, {},            information},
    {u"借出款项"_s, false, u"借款"_s,     warning},
};
// clang-format on

const CashKind &cashKind(const CashDocument &d) { return *std::ranges::find(kinds, d.types, &CashKind::types); }

/** What the party's balance changes by. */
Decimal change(const CashDocument &d)
{
    const DocumentKind &kind = *documentKind(d.types);
    const bool settles = kind.income == (kind.ledger == Ledger::Receivable); // other money is lent or borrowed
    return (cashKind(d).hasValue ? d.account_rec : 0) + (settles ? -d.ready_money : d.ready_money);
}
} // namespace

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
    const auto &[types, hasValue, what, icon] = cashKind(d);
    inform(hasValue && booked.isNegative() ? u"提示"_s : QString(),
           what + (booked.isNegative() ? u"已冲减"_s : u"已计入"_s) +
               (documentKind(types)->ledger == Ledger::Receivable ? u"应收帐款!"_s : u"应付帐款!"_s),
           icon);
}
