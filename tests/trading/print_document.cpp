#include "datawindow/datastore.h"
#include "support/fixture.h"

struct PrintDocumentTest : ProgramTest {
};

TEST_F(PrintDocumentTest, OneLayoutServesEveryKind)
{
    struct {
        QString types, table, columns, title, party;
        int sign;
    } const kinds[] = {
        {u"销售"_s, u"ware_sales"_s, u"xssl, spsj, xsje, xscb"_s, u"销售单"_s, u"客户：O'Neil"_s, 1},
        {u"销售退货"_s, u"ware_sales"_s, u"xssl, spsj, xsje, xscb"_s, u"销售退货单"_s, u"客户：O'Neil"_s, -1},
        {u"进货"_s, u"ware_stock"_s, u"jhsl, spjj, ysje, spdemo"_s, u"进货单"_s, u"供货商：O'Neil"_s, 1},
        {u"库存退货"_s, u"ware_stock"_s, u"jhsl, spjj, ysje, spdemo"_s, u"进货退货单"_s, u"供货商：O'Neil"_s, -1},
    };
    for (const auto &[types, table, columns, title, party, sign] : kinds) {
        Transaction saving;
        SQLCA.execute(u"INSERT INTO bill_head (bh, types, rq, khmc, account_rec, ready_money) "
                      "VALUES (?, ?, '2024-03-07', 'O''Neil', 0, 0)"_s,
                      title, types);
        for (int line : {2, 1, 10})
            SQLCA.execute(
                u"INSERT INTO %1 (bh, idbh, types, rq, spmc, %2) VALUES (?, ?, ?, '2024-03-07', '茶', ?, 5, ?, 0)"_s
                    .arg(table, columns),
                title, line, types, sign * line, sign * line * 5);
        saving.commit();

        DataStore document(u"dw_print_sales"_s);
        EXPECT_EQ(document.retrieve({title}), 3);
        EXPECT_EQ(document.shown(0, *document.definition().item(u"report_title"_s)), title);
        EXPECT_EQ(document.shown(0, *document.definition().item(u"party"_s)), party);
        EXPECT_EQ(document.number(2, u"idbh"_s), Decimal(10));
        EXPECT_EQ(document.evaluate(u"sum(je for all)"_s).number(), Decimal(sign * 65));
    }
}

TEST_F(PrintDocumentTest, ACashDocumentNamesWhoPaidAndWhatIsOpen)
{
    sql(u"INSERT INTO cash_bill (bh, types, khmc, account_rec, ready_money) VALUES "
        "('1', '营业收入', 'O''Neil', 100, 60), ('2', '支付欠款', '糖厂', 50, 50)"_s);
    const struct {
        QString bh, title, party, open;
    } documents[] = {{u"1"_s, u"收款单"_s, u"交款单位：O'Neil"_s, u"40.00"_s},
                     {u"2"_s, u"付款单"_s, u"收款单位：糖厂"_s, u"0.00"_s}};
    for (const auto &[bh, title, party, open] : documents) {
        DataStore document(u"dw_print_cash"_s);
        EXPECT_EQ(document.retrieve({bh}), 1);
        for (const auto &[item, text] : {std::pair(u"report_title"_s, title), {u"party"_s, party}, {u"open"_s, open}})
            EXPECT_EQ(document.shown(0, *document.definition().item(item)), text);
    }
}
