#include "trading/documenteditor.h"
#include "trading/documententry.h"
#include "trading/goods.h"
#include "trading/w_ware_sales.h"

TEST_F(GoodsTest, EachKindIsKeptWithItsSigns)
{
    struct Case {
        Window *(*entry)(), *(*editor)(const QString &);
        QString types, party, lines, journal, ledger, notice;
    };
    // Two lines worth 45.5, of which 30 are paid.
    const Case cases[] = {
        {openEntry<w_ware_sales>, openEditor<w_ware_sales_modify>, u"销售"_s, u"客户"_s,
         u"1 糖 3 12.5 37.5,2 盐 2 4 8"_s, u"销 45.5 30"_s, u"15.5"_s, u"销售款未收取，已计入应收帐款!"_s},
        {openEntry<w_ware_sales_reback>, openEditor<w_ware_sales_reback_modify>, u"销售退货"_s, u"客户"_s,
         u"1 糖 -3 12.5 -37.5,2 盐 -2 4 -8"_s, u"销 45.5 -30"_s, u"-15.5"_s, u"退货款未支付，已冲减应收帐款!"_s},
        {openEntry<w_ware_stock>, openEditor<w_ware_stock_modify>, u"进货"_s, u"供货商"_s,
         u"1 糖 3 12.5 37.5,2 盐 2 4 8"_s, u"购 45.5 30"_s, u"15.5"_s, u"进货款未支付，已计入应付帐款!"_s},
        {openEntry<w_ware_stock_reback>, openEditor<w_ware_stock_reback_modify>, u"库存退货"_s, u"供货商"_s,
         u"1 糖 -3 12.5 -37.5,2 盐 -2 4 -8"_s, u"购 45.5 -30"_s, u"-15.5"_s, u"退货款未收取，已冲减应付帐款!"_s},
    };
    for (const Case &c : cases) {
        SCOPED_TRACE(c.types.toStdString());
        const QString party = c.types + u"伙伴"_s;
        QWidget *window = c.entry();
        const QString paid = c.journal.section(u' ', 2); // -30 for a return, which means the same as 30
        fill(window, party, {{u"糖"_s, u"3"_s, u"12.5"_s}, {u"盐"_s, u"2"_s, u"4"_s}}, paid);
        takeTexts();
        press(window, "cb_3");
        EXPECT_TRUE(takeTexts().contains(c.notice));
        EXPECT_FALSE(window->isVisible());

        const QString bh = SQLCA.selectValue<QString>(u"SELECT bh FROM bill_head WHERE khmc = ?"_s, party);
        const QString ofDocument = u" WHERE bh = '%1'"_s.arg(bh);
        const bool sells = c.party == u"客户";
        auto expectBooks = [&] {
            EXPECT_EQ(
                stored(u"types rq khmc printf('%g',account_rec) printf('%g',ready_money) money_char ywy empname"_s,
                       u"bill_head"_s + ofDocument)
                    .join(u","_s),
                u"%1 2024-03-07 13:05:06.000 %2 %3 %4肆拾伍元伍角整 李四 李四"_s.arg(
                    c.types, party, c.journal.mid(2), c.lines.contains(u'-') ? u"负"_s : QString()));
            EXPECT_EQ(stored(sells ? u"idbh spmc printf('%g',xssl) printf('%g',spsj) printf('%g',xsje)"_s
                                   : u"idbh spmc printf('%g',jhsl) printf('%g',spjj) printf('%g',ysje)"_s,
                             (sells ? u"ware_sales"_s : u"ware_stock"_s) + ofDocument)
                          .join(u","_s),
                      c.lines);
            EXPECT_EQ(
                stored(u"io_flag printf('%g',account_rec) printf('%g',ready_money)"_s, u"bill_in_ex"_s + ofDocument),
                QStringList(c.journal));
            EXPECT_EQ(stored(u"printf('%g',ready_money)"_s, u"cash_bill"_s + ofDocument),
                      QStringList(c.journal.section(u' ', 2)));
            EXPECT_EQ(stored(u"types printf('%g',ready_money)"_s, u"cred_debt"_s + ofDocument),
                      QStringList(c.types + u' ' + c.ledger));
        };
        expectBooks();
        EXPECT_EQ(stored(u"flag"_s, u"clientml WHERE khmc = '%1'"_s.arg(party)), QStringList(c.party));

        window = c.editor(bh);
        press(window, "cb_3"); // unchanged
        EXPECT_FALSE(window->isVisible());
        expectBooks();
    }
    EXPECT_EQ(stored(u"spmc spdw cbjflag"_s, u"commod ORDER BY id"_s).join(u","_s), u"糖 个 加权平均,盐 个 加权平均"_s);
}
