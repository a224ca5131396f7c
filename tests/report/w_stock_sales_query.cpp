#include "report/w_stock_sales_query.h"
#include "report/w_report_day_query_mx.h"
#include "report/w_stock_sales_spmc.h"
#include "report/w_stock_sales_spmc_mdmc.h"
#include "report/w_ware_sales_date.h"
#include "support/lists.h"
#include "trading/goods.h"

/** Books in which tea comes and goes in the first or last second of a day, from the 4th to the 6th of March. */
struct SummaryTest : GoodsTest {
    SummaryTest()
    {
        // 茶 got its number after its first purchases. Two products are called 糖.
        sql(u"INSERT INTO commod (spmc, spbh) VALUES ('茶', 'C1'), ('糖', 'T1'), ('糖', 'T2')"_s);
        sql(u"INSERT INTO ware_stock (bh, idbh, types, rq, spmc, spbh, jhsl, spjj, ysje) VALUES "
            "('期初库存', 1, '期初库存', ?, '茶', '--', 10, 3, 30), ('J1', 1, '进货', ?, '茶', '--', 5, 2, 10), "
            "('J2', 1, '进货', ?, '茶', '--', 4, 2.5, 10), ('J3', 1, '库存退货', ?, '茶', 'C1', -1, 2.5, -2.5), "
            "('J3', 2, '库存退货', ?, '糖', 'T1', -1, 1, -1), ('J4', 1, '进货', ?, '糖', 'T2', 3, 1, 3)"_s,
            QDate(2024, 3, 7), QDateTime(QDate(2024, 3, 4), QTime(23, 59, 59)), QDate(2024, 3, 5), QDate(2024, 3, 6),
            QDate(2024, 3, 7), QDate(2024, 3, 8));
        sql(u"INSERT INTO ware_sales (bh, idbh, types, rq, spmc, spbh, xssl, spsj, xsje, xscb) VALUES "
            "('X1', 1, '销售', ?, '茶', 'C1', 7, 9, 63, 2), ('X1', 2, '销售', ?, '茶', 'C1', 1, 0.1, 0.1, 2)"_s,
            QDateTime(QDate(2024, 3, 6), QTime(23, 59, 59)), QDateTime(QDate(2024, 3, 6), QTime(23, 59, 59)));
        sql(u"INSERT INTO bill_head (bh, types, rq, khmc, account_rec, ready_money) VALUES "
            "('J2', '进货', ?, '茶厂', 10, 0), ('J3', '库存退货', ?, '茶厂', 2.5, 0), "
            "('X1', '销售', ?, 'O''Neil', 63.1, 0)"_s,
            QDate(2024, 3, 5), QDate(2024, 3, 6), QDateTime(QDate(2024, 3, 6), QTime(23, 59, 59)));
        operator_rights.right_sales = operator_rights.right_modify_documents = u"Y"_s;
    }
    ~SummaryTest() override { operator_rights = {}; }

    static QWidget *summary(int firstDay, int lastDay)
    {
        auto *window = openWindow<w_stock_sales_query>();
        typePeriod(window, {2024, 3, firstDay}, {2024, 3, lastDay});
        press(window, "cb_6");
        return window;
    }
    static QStringList rows(QWidget *window, const QString &columns) { return shownRows(window, "dw_1", columns); }
};

TEST_F(SummaryTest, CountsWholeDays)
{
    const std::tuple<int, int, QStringList> cases[] = {
        {5, 6, {u"茶 C1 15 3 7.50 8 63.10 10"_s}},
        {4, 4, {u"茶 C1 10 5 10.00 0 0.00 15"_s}},
        {6, 6, {u"茶 C1 19 -1 -2.50 8 63.10 10"_s}},
        {7, 7, {u"糖 T1 0 -1 -1.00 0 0.00 -1"_s}}, // the opening stock is no movement
        {8, 8, {u"糖 T2 0 3 3.00 0 0.00 3"_s}},
        {6, 5, {}},
    };
    for (const auto &[first, last, expected] : cases)
        EXPECT_EQ(rows(summary(first, last), u"spmc spbh qcsl jhsl jhje xssl xsje jcsl"_s), expected) << first;
}

TEST_F(SummaryTest, LeadsToTheMovementsAndTheirParties)
{
    QWidget *window = summary(5, 6);
    doubleClickCell(control<DataWindow>(window, "dw_1"), 0, u"spmc"_s);
    Window *movements = openedWindow(u"w_stock_sales_spmc_mdmc"_s);
    ASSERT_TRUE(movements);
    auto *party = control<QComboBox>(movements, "ddlb_1");
    QTest::keyClicks(party, u"O'Neil"_s);
    QTest::keyClick(party, Qt::Key_Return);
    EXPECT_EQ(rows(movements, u"bh khmc xssl"_s), QStringList({u"X1 O'Neil 7"_s, u"X1 O'Neil 1"_s}));
    press(movements, "cb_3");
    EXPECT_EQ(rows(movements, u"bh jhsl xssl"_s), QStringList({u"J2 4 "_s, u"J3 -1 "_s, u"X1  7"_s, u"X1  1"_s}));
}

TEST_F(SummaryTest, DetailsFollowTheBooksAndKeepTheirRow)
{
    const QDate day(2024, 3, 6);
    const auto pay = [day](const QString &bh) {
        sql(u"INSERT INTO bill_in_ex (bh, types, rq, khmc, account_rec, ready_money) VALUES (?, '销售', ?, '甲', 9, 9)"_s,
            bh, day);
    };
    pay(u"X1"_s);
    QWidget *const details[] = {openWindowOn<w_stock_sales_spmc>(QStringList(u"茶"_s)),
                                openWindowOn<w_stock_sales_spmc_mdmc>(u"茶"_s, u"C1"_s, day, day.addDays(1)),
                                openWindowOn<w_ware_sales_date_mx>(day), openWindowOn<w_report_day_query_mx>(day)};
    const auto current = [](QWidget *window) {
        auto *list = window->findChild<DataWindow *>();
        return list->store().text(list->currentRow(), u"bh"_s);
    };
    for (QWidget *window : details) {
        auto *list = window->findChild<DataWindow *>();
        list->setCurrent(list->store().find(u"bh = 'X1'"_s));
    }
    sql(u"INSERT INTO bill_head (bh, types, rq, khmc, account_rec, ready_money) VALUES ('A1', '销售', ?, '甲', 9, 0)"_s,
        day);
    sql(u"INSERT INTO ware_sales (bh, idbh, types, rq, spmc, spbh, xssl, spsj, xsje, xscb) VALUES "
        "('A1', 1, '销售', ?, '茶', 'C1', 1, 9, 9, 2)"_s,
        day);
    pay(u"A1"_s);
    for (QWidget *window : details) {
        SCOPED_TRACE(window->objectName().toStdString());
        ASSERT_TRUE(bringToFront(window));
        EXPECT_GE(window->findChild<DataWindow *>()->store().find(u"bh = 'A1'"_s), 0);
        EXPECT_EQ(current(window), u"X1");
    }
}

TEST_F(SummaryTest, HidesCostsWithTheirTotals)
{
    for (const QString &hidden : {u"Y"_s, u"N"_s}) {
        operator_rights.right_cost_price = hidden;
        w_stock_sales_query window;
        const Definition &list = control<DataWindow>(&window, "dw_1")->store().definition();
        int visible = 0;
        for (const Item &item : list.items)
            visible += item.column == list.column(u"jhje") && list.isShown(item);
        EXPECT_EQ(visible, hidden == u"Y" ? 0 : 3) << hidden.toStdString(); // heading, field and total
    }
}
