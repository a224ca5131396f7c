#include "finance/uo_comctl_datetime.h"
#include "report/w_account_sort.h"
#include "report/w_report_day_query.h"
#include "report/w_report_in_ex.h"
#include "support/lists.h"
#include "trading/goods.h"
#include "trading/w_ware_sales.h"
#include "trading/w_ware_sales_reback.h"
#include "trading/w_ware_stock.h"

struct JournalTest : GoodsTest {
    JournalTest()
    {
        for (const Right &right : rights)
            operator_rights.*right.member = u"Y"_s;
    }
    ~JournalTest() override { operator_rights = {}; }

    template <class W> void enter(const QString &khmc, const QString &price, const QString &money)
    {
        now = now.addSecs(60);
        QWidget *window = openWindow<W>();
        fill(window, khmc, {{u"茶"_s, u"1"_s, price}}, money);
        press(window, "cb_3");
    }
    static void pay(const QString &bh, const QString &types, const QDateTime &rq, const QString &khmc, int money)
    {
        sql(u"INSERT INTO bill_in_ex (bh, types, rq, khmc, account_rec, ready_money) VALUES (?, ?, ?, ?, ?, ?)"_s, bh,
            types, rq, khmc, money, money);
    }
    static QStringList rows(QWidget *window, const char *list, const QString &columns)
    {
        return shownRows(control<DataWindow>(window, list), columns);
    }
    /** Which of the journal's lists is in sight. */
    static QString listOf(QWidget *journal)
    {
        QStringList visible;
        for (const char *list : {"dw_1", "dw_2", "dw_3", "dw_10"})
            if (control<DataWindow>(journal, list)->isVisible())
                visible << QLatin1String(list);
        return visible.join(u' ');
    }
    static void choose(QWidget *window, const char *box, const QString &text)
    {
        auto *choice = control<QComboBox>(window, box);
        choice->setCurrentText(text);
        emit choice->textActivated(text);
    }
};

TEST_F(JournalTest, ShowsItsDocumentsInFourWays)
{
    enter<w_ware_sales>(u"甲"_s, u"10"_s, u"4"_s);
    enter<w_ware_sales_reback>(u"甲"_s, u"3"_s, u"3"_s);
    enter<w_ware_stock>(u"乙"_s, u"7"_s, u"0"_s);
    pay(u"S1"_s, u"预收货款"_s, QDateTime(QDate(2024, 3, 7), QTime(23, 59, 59)), u"甲"_s, 20);
    pay(u"S2"_s, u"营业费用"_s, QDateTime(QDate(2024, 3, 8), QTime(0, 0)), u"房租"_s, 50);

    QWidget *journal = openWindow<w_report_in_ex>();
    EXPECT_EQ(listOf(journal), u"dw_1");
    EXPECT_EQ(rows(journal, "dw_1", u"bh"_s), QStringList());
    press(journal, "cb_1");
    EXPECT_EQ(rows(journal, "dw_1", u"types khmc income outlay ready_money"_s),
              QStringList({u"销售 甲 10.00  4.00"_s, u"销售退货 甲  3.00 3.00"_s, u"进货 乙  7.00 0.00"_s,
                           u"预收款项 甲 20.00  20.00"_s}));

    choose(journal, "ddlb_1", u"按客户名称显示"_s);
    EXPECT_EQ(listOf(journal), u"dw_1"); // until the query
    press(journal, "cb_1");
    EXPECT_EQ(rows(journal, "dw_2", u"khmc djsl income outlay"_s),
              QStringList({u"甲 3 30.00 3.00"_s, u"乙 1 0.00 7.00"_s}));
    doubleClickCell(control<DataWindow>(journal, "dw_2"), 0, u"khmc"_s);
    EXPECT_EQ(listOf(journal), u"dw_3");
    EXPECT_EQ(rows(journal, "dw_3", u"types"_s), QStringList({u"销售"_s, u"销售退货"_s, u"预收款项"_s}));

    const DataStore &items = control<DataWindow>(journal, "dw_10")->store();
    const auto totals = [&items] {
        return std::pair(items.definition().item(u"compute_2")->visible.value,
                         items.definition().item(u"compute_3")->visible.value);
    };
    choose(journal, "ddlb_1", u"按费用项目显示"_s);
    press(journal, "cb_1");
    EXPECT_EQ(rows(journal, "dw_10", u"types"_s), QStringList({u"销售退货"_s, u"进货"_s}));
    EXPECT_EQ(totals(), std::pair(false, true));
    choose(journal, "ddlb_1", u"按收入项目显示"_s);
    press(journal, "cb_1");
    EXPECT_EQ(listOf(journal), u"dw_10");
    EXPECT_EQ(totals(), std::pair(true, false));
    choose(journal, "ddlb_2", u"预收款项"_s);
    EXPECT_EQ(rows(journal, "dw_10", u"types"_s), QStringList(u"预收款项"_s));
    press(journal, "cb_1");
    EXPECT_EQ(rows(journal, "dw_10", u"types"_s), QStringList({u"销售"_s, u"预收款项"_s}));
}

TEST_F(JournalTest, DeletesOpensAndPrintsTheCurrentDocument)
{
    enter<w_ware_sales>(u"甲"_s, u"10"_s, u"4"_s);
    enter<w_ware_stock>(u"甲"_s, u"7"_s, u"0"_s);
    enter<w_ware_sales_reback>(u"甲"_s, u"3"_s, u"3"_s);
    QWidget *journal = openWindow<w_report_in_ex>();
    auto *byDate = control<DataWindow>(journal, "dw_1"), *ofParty = control<DataWindow>(journal, "dw_3");
    press(journal, "cb_1");
    takeTexts();

    operator_rights.right_modify_documents = u"N"_s; // opening takes it, deleting doesn't
    press(journal, "cb_6");
    EXPECT_EQ(takeTexts(), QStringList(u"您没有单据修改操作权限!"_s));
    press(journal, "cb_3");
    EXPECT_EQ(takeTexts(), QStringList(u"您确定要删除销售单 20240307-0001 ？"_s));
    EXPECT_EQ(rows(journal, "dw_1", u"types"_s), QStringList({u"进货"_s, u"销售退货"_s}));
    EXPECT_EQ(byDate->currentRow(), 0);

    choose(journal, "ddlb_1", u"按客户名称显示"_s);
    press(journal, "cb_1");
    for (const char *button : {"cb_6", "cb_3"}) // a party is no document
        press(journal, button);
    EXPECT_EQ(takeTexts(), QStringList());
    doubleClickCell(control<DataWindow>(journal, "dw_2"), 0, u"khmc"_s);
    ofParty->setCurrent(1);
    operator_rights.right_sales_return = u"N"_s;
    press(journal, "cb_3");
    EXPECT_EQ(takeTexts(), QStringList(u"您没有商品退货操作权限!"_s));
    ofParty->setCurrent(0);
    press(journal, "cb_3");
    EXPECT_EQ(messages.back().title, u"提示"_s);
    EXPECT_EQ(rows(journal, "dw_3", u"types"_s), QStringList(u"销售退货"_s));
    EXPECT_EQ(stored(u"types"_s, u"bill_head"_s), QStringList(u"销售退货"_s));
}

TEST_F(JournalTest, ADayLeadsToItsDocuments)
{
    pay(u"S1"_s, u"营业收入"_s, QDateTime(QDate(2024, 3, 6), QTime(23, 59, 59)), u"O'Neil"_s, 20);
    pay(u"S2"_s, u"营业费用"_s, QDateTime(QDate(2024, 3, 7), QTime(0, 0)), u"房租"_s, 50);
    pay(u"S3"_s, u"营业收入"_s, QDateTime(QDate(2024, 3, 7), QTime(23, 59, 59)), u"O'Neil"_s, 5);
    sql(u"INSERT INTO cash_bill (bh, types, rq, ready_money) VALUES ('期初现金', '建账金额', ?, 100)"_s,
        QDate(2024, 3, 7));
    QWidget *report = openWindow<w_report_day_query>();
    control<uo_comctl_datetime>(report, "uo_1")->setDate(QDate(2024, 3, 1));
    press(report, "cb_6");
    EXPECT_EQ(rows(report, "dw_1", u"rq djsl je_qc je_cha"_s),
              QStringList({u"2024-03-06 1 0.00 20.00"_s, u"2024-03-07 2 100.00 75.00"_s}));

    doubleClickCell(control<DataWindow>(report, "dw_1"), 1, u"djsl"_s);
    Window *day = openedWindow(u"w_report_day_query_mx"_s);
    ASSERT_TRUE(day);
    EXPECT_EQ(rows(day, "dw_1", u"bh"_s), QStringList({u"S2"_s, u"S3"_s}));
    control<QComboBox>(day, "ddlb_1")->setCurrentText(u"O'Neil"_s);
    press(day, "cb_3");
    EXPECT_EQ(rows(day, "dw_1", u"bh"_s), QStringList(u"S3"_s));
}

TEST_F(JournalTest, TheSummaryCountsByMonths)
{
    now = QDateTime(QDate(2023, 3, 31), QTime(8, 0)); // a month before it there is no 31st
    const QTime lastSecond(23, 59, 59);
    pay(u"S1"_s, u"其他收入"_s, QDateTime(QDate(2023, 1, 31), lastSecond), u"甲"_s, 1);
    pay(u"S2"_s, u"其他收入"_s, QDateTime(QDate(2023, 2, 28), lastSecond), u"甲"_s, 20);
    pay(u"S3"_s, u"借入款项"_s, QDateTime(QDate(2023, 3, 31), lastSecond), u"甲"_s, 300);
    pay(u"S4"_s, u"支付欠款"_s, QDateTime(QDate(2023, 4, 1), QTime(0, 0)), u"甲"_s, 4000);
    sql(u"INSERT INTO cash_bill (bh, types, rq, ready_money) VALUES ('期初现金', '建账金额', ?, 50000)"_s,
        QDate(2023, 4, 1)); // counts as if it had always been there

    const DataStore &summary = control<DataWindow>(openWindow<w_account_sort>(), "dw_1")->store();
    QStringList figures;
    for (int column = 0; column < summary.columnCount(); ++column)
        figures << summary.value(0, column).number().value_or(-1).toString();
    QStringList expected(51, u"0"_s);
    const auto expect = [&expected](int position, const QStringList &three) {
        std::ranges::copy(three, expected.begin() + position - 1);
    };
    expect(7, {u"0"_s, u"20"_s, u"21"_s});
    expect(16, {u"300"_s, u"20"_s, u"321"_s});
    expect(19, {u"300"_s, u"0"_s, u"300"_s});
    expect(31, {u"0"_s, u"0"_s, u"4000"_s});
    expect(40, {u"0"_s, u"0"_s, u"4000"_s});
    expect(43, {u"50321"_s, u"50021"_s, u"46321"_s});
    EXPECT_EQ(figures, expected);
}
