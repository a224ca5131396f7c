#include "trading/print_document.h"
#include "datawindow/datastore.h"
#include "runtime/clock.h"
#include "support/fixture.h"
#include <QDir>
#include <QPrinterInfo>

struct PrintDocumentTest : ProgramTest {
};

TEST_F(PrintDocumentTest, OneLayoutServesEveryKind)
{
    struct {
        QString types, table, columns, title, party, unpaid;
        int sign;
    } const kinds[] = {
        {u"销售"_s, u"ware_sales"_s, u"xssl, spsj, xsje, xscb"_s, u"销售单"_s, u"客户：O'Neil"_s, u"尚欠金额：15.00"_s,
         1},
        {u"销售退货"_s, u"ware_sales"_s, u"xssl, spsj, xsje, xscb"_s, u"销售退货单"_s, u"客户：O'Neil"_s,
         u"冲减应收款：15.00"_s, -1},
        {u"进货"_s, u"ware_stock"_s, u"jhsl, spjj, ysje, spdemo"_s, u"进货单"_s, u"供货商：O'Neil"_s,
         u"尚欠金额：15.00"_s, 1},
        {u"库存退货"_s, u"ware_stock"_s, u"jhsl, spjj, ysje, spdemo"_s, u"进货退货单"_s, u"供货商：O'Neil"_s,
         u"冲减应付款：15.00"_s, -1},
    };
    for (const auto &[types, table, columns, title, party, unpaid, sign] : kinds) {
        Transaction saving;
        SQLCA.execute(u"INSERT INTO bill_head (bh, types, rq, khmc, account_rec, ready_money) "
                      "VALUES (?, ?, '2024-03-07', 'O''Neil', 65, ?)"_s,
                      title, types, sign * 50);
        for (int line : {2, 1, 10})
            SQLCA.execute(
                u"INSERT INTO %1 (bh, idbh, types, rq, spmc, %2) VALUES (?, ?, ?, '2024-03-07', '茶', ?, 5, ?, 0)"_s
                    .arg(table, columns),
                title, line, types, sign * line, sign * line * 5);
        saving.commit();

        DataStore document(u"dw_print_sales"_s);
        const auto shown = [&document](const char16_t *item) {
            return document.shownText(0, *document.definition().item(QString::fromUtf16(item)));
        };
        EXPECT_EQ(document.retrieve({title, u""_s, u""_s, u"N"_s}), 3);
        EXPECT_EQ(shown(u"report_title"), title);
        EXPECT_EQ(shown(u"party"), party);
        EXPECT_EQ(shown(u"unpaid_text"), unpaid);
        EXPECT_EQ(document.number(2, u"idbh"_s), Decimal(10));
        EXPECT_EQ(document.evaluate(u"sum(je for all)"_s).number(), Decimal(sign * 65));

        document.retrieve({title, u""_s, u""_s, u"Y"_s}); // for somebody who may not see what purchases cost
        EXPECT_EQ(document.number(0, u"dj"_s).has_value(), table == u"ware_sales") << title.toStdString();
    }
    sql(u"UPDATE bill_head SET account_rec = -30, ready_money = -30 WHERE bh = '销售单'"_s); // an exchange
    DataStore exchange(u"dw_print_sales"_s);
    exchange.retrieve({u"销售单"_s, u""_s, u""_s, u"N"_s});
    EXPECT_EQ(exchange.number(0, u"paid"_s), Decimal(-30));
    EXPECT_EQ(exchange.number(0, u"unpaid"_s), Decimal(0));
}

TEST_F(PrintDocumentTest, WithoutAPrinterADocumentBecomesAFile)
{
    if (!QPrinterInfo::availablePrinterNames().isEmpty())
        GTEST_SKIP() << "would print on paper";
    currentDateTime = [] { return QDateTime({2024, 3, 7}, {13, 5, 6}); };
    sql(u"INSERT INTO bill_head (bh, types, rq, khmc, account_rec, ready_money) "
        "VALUES ('20240307-0001', '销售', '2024-03-07', '甲', 0, 0)"_s);
    sql(u"INSERT INTO ware_sales (bh, idbh, types, rq, spmc, xssl, spsj, xsje, xscb) "
        "VALUES ('20240307-0001', 1, '销售', '2024-03-07', '茶', 1, 0, 0, 0)"_s);
    sql(u"INSERT INTO cash_bill (bh, types, rq) VALUES ('20240307-0002', '营业收入', '2024-03-07')"_s);
    printDocument(u"20240307-0001"_s);
    printDocument(u"20240307-0002"_s);
    EXPECT_EQ(QDir(folder + u"/Documents/打印"_s).entryList(QDir::Files),
              QStringList({u"收款单 20240307-0002 20240307-130506-000.pdf"_s,
                           u"销售单 20240307-0001 20240307-130506-000.pdf"_s}));
}
