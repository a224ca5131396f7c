#include "trading/f_cbj_info.h"
#include "trading/trade.h"

struct BooksTest : TradeTest {
    void compare();
};

void BooksTest::compare()
{
    std::map<QString, Decimal> balances[2]; // [false]: payables, [true]: receivables; by party
    Decimal cash = trade.openingCash;
    QStringList headers, journal;
    const auto journalRow = [](const QString &bh, const auto &document, Decimal value, Decimal money) {
        return u"%1 %2 %3 %4 %5 %6"_s.arg(bh, document.kind->types, document.at.toString(u"yyyy-MM-ddThh:mm:ss"),
                                          document.party, value.toString(2), money.toString(2));
    };
    for (const auto &[bh, document] : trade.documents) {
        const Decimal paid = document.sign() * document.paid;
        balances[document.kind->sells][document.party] += document.sign() * document.value() - paid;
        cash += document.kind->sells ? paid : -paid;
        headers << journalRow(bh, document, document.value(), paid);
    }
    for (const auto &[bh, document] : trade.cash) {
        const Trade::CashKind &kind = *document.kind;
        balances[kind.receivable][document.party] += kind.value * document.value + kind.money * document.money;
        cash += kind.income ? document.money : -document.money;
        journal << journalRow(bh, document, document.value, document.money);
    }
    journal << headers;
    journal.sort();
    const QString row =
        u"bh types strftime('%Y-%m-%dT%H:%M:%S',rq) khmc printf('%.2f',account_rec) printf('%.2f',ready_money)"_s;
    EXPECT_EQ(stored(row, u"bill_head ORDER BY bh"_s), headers);
    EXPECT_EQ(stored(row, u"bill_in_ex ORDER BY bh"_s), journal);
    EXPECT_EQ(SQLCA
                  .selectValue<Decimal>(
                      u"SELECT SUM(CASE WHEN types IN ('进货', '库存退货', '营业费用', '其他费用', '支付欠款', "
                      "'预付货款', '借出款项') THEN -ready_money ELSE ready_money END) FROM cash_bill"_s)
                  .rounded(6),
              cash);
    for (const bool receivable : {false, true}) {
        for (const Trade::Balance &opening : trade.openingBalances[receivable])
            balances[receivable][opening.party] += opening.amount;
        const QString ledger = receivable ? u"receivables"_s : u"payables"_s;
        for (const auto &[party, owed] : balances[receivable])
            EXPECT_EQ(SQLCA.selectValue<Decimal>(u"SELECT SUM(ready_money) FROM %1 WHERE khmc = ?"_s.arg(ledger), party)
                          .rounded(6),
                      owed)
                << ledger.toStdString() << party.toStdString();
    }
    for (const auto &[product, price] : trade.catalogue) {
        EXPECT_EQ(stockOf(product), Decimal(trade.stock(Trade::of(product))));
        EXPECT_EQ(SQLCA.selectValue<Decimal>(u"SELECT spjj FROM commod WHERE spmc = ?"_s, product), price);
    }
}

TEST_F(BooksTest, AgreeWithTheDocumentsAfterAnySequence)
{
    for (int step = 0; step < 200 && !HasFailure(); ++step) {
        SCOPED_TRACE(step);
        happen();
        compare();
    }
}
