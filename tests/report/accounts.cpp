#include "report/account.h"
#include "report/balances.h"
#include "report/booking.h"
#include "report/w_account_sort.h"
#include "support/lists.h"
#include "xls/n_cst_vu2duvur.h"
#include "xls/reader.h"

const QString offsetPayables = u"是否与应付款账目相冲抵?"_s, offsetReceivables = u"是否与应收款账目相冲抵?"_s;

static const Recount balances([](TradeTest &shop) {
    for (const bool receivable : {true, false}) {
        const bool offset = shop.chance(50);
        for (const QString &question : {offsetPayables, offsetReceivables})
            offset ? shop.refused.erase(question) : shop.refused.insert(question).second;
        QWidget *window =
            receivable ? static_cast<QWidget *>(openWindow<w_report_cred_group>()) : openWindow<w_report_debt_group>();
        const auto compare = [&](const auto &counts) {
            std::map<QString, Decimal> own, other;
            for (const Booking &booking : bookings(shop.trade))
                if (counts(booking) && !booking.owed.isZero())
                    (booking.receivable == receivable ? own : other)[booking.party] += booking.owed;
            Figures expected;
            for (const auto &[party, owed] : own)
                if (const Decimal open = owed - (offset ? other[party] : 0); !open.isZero())
                    expected[party] = {open};
            EXPECT_EQ(figures(window, "dw_1", {u"khmc"_s}, {u"ready_money"_s}), expected);
        };
        compare([](const Booking &) { return true; });
        const Period period = Period::pick(shop);
        period.ask(window, "cb_3");
        compare([&](const Booking &booking) { return period.holds(booking.at); });
    }
});

static const Recount statements([](TradeTest &shop) {
    const bool receivable = shop.chance(50);
    const QString party = (shop.chance(50) ? u"客户%1"_s : u"供货商%1"_s).arg(shop.pick(1, 4));
    QWidget *window =
        receivable ? static_cast<QWidget *>(openWindowOn<w_report_cred>(party)) : openWindowOn<w_report_debt>(party);
    const Period period = Period::pick(shop);
    period.ask(window, "cb_1");

    Figures expected, shown; // by document number: the sum of its rows, and the balance after them
    Decimal balance;
    expected[{}] = {0, 0};
    for (const Booking &booking : bookings(shop.trade)) {
        if (booking.receivable != receivable || booking.party != party || booking.at.date() > period.last)
            continue;
        balance += booking.owed;
        Decimal rows = booking.owed;
        if (booking.source == Booking::Goods) {
            rows = -booking.money;
            for (const auto &movement : shop.trade.movements([&](auto &movement) { return movement.bh == booking.bh; }))
                rows += (receivable ? -movement.came : movement.came) * movement.line->price;
        } else if (rows.isZero()) {
            continue;
        }
        std::vector<Decimal> &entry =
            expected.try_emplace(period.holds(booking.at) ? booking.bh : QString(), 2).first->second;
        entry = {period.holds(booking.at) ? entry[0] + rows : 0, balance};
    }
    const DataStore &rows = control<DataWindow>(window, "dw_3")->store();
    for (int row = 0; row < rows.rowCount(); ++row) {
        auto &document = shown.try_emplace(rows.text(row, u"bh"_s), 2).first->second;
        document = {document[0] + rows.number(row, u"xsje"_s).value_or(0),
                    rows.number(row, u"balance"_s).value_or(document[1])};
    }
    EXPECT_EQ(shown, expected);
    EXPECT_EQ(rows.evaluate(u"sum(change for all)"_s).number(), balance);
});

/**
 * The balances of all parties (w_report_cred_group, w_report_debt_group): cb_3 queries and cb_1 sorts. The account of
 * one party (w_report_cred, w_report_debt): cb_1 shows the statement dw_3, and cb_6 opens the current document of dw_1.
 */
struct AccountsTest : GoodsTest {
    AccountsTest()
    {
        for (const Right &right : rights)
            operator_rights.*right.member = u"Y"_s;
        operator_rights.right_cost_price = u"N"_s;
        refused.insert({offsetPayables, offsetReceivables});
    }
    ~AccountsTest() override { operator_rights = {}; }

    void changed(const QString &types, int day, const QString &khmc, Decimal money, const QString &empname = u"李四"_s)
    {
        sql(u"INSERT INTO cred_debt (bh, types, rq, khmc, ready_money, empname) VALUES (?, ?, ?, ?, ?, ?)"_s,
            u"K%1"_s.arg(++count), types, QDateTime(QDate(2024, 3, day), QTime(23, 59, 59)), khmc, money, empname);
    }
    template <class W> void enter(const QString &khmc, const std::vector<GoodsLine> &lines, const QString &money)
    {
        now = now.addSecs(60);
        QWidget *window = openWindow<W>();
        fill(window, khmc, lines, money);
        press(window, "cb_3");
    }
    static void choosePeriod(QWidget *window, int firstDay, int lastDay)
    {
        typePeriod(window, {2024, 3, firstDay}, {2024, 3, lastDay});
    }
    int count = 0;
};

TEST_F(AccountsTest, ABalanceIsWhatIsOpenOnItsSide)
{
    changed(u"期初应收款"_s, 1, u"O'Neil"_s, 100);
    changed(u"销售"_s, 5, u"O'Neil"_s, 20, u"王五"_s);
    changed(u"进货"_s, 5, u"O'Neil"_s, 150);
    for (const char16_t *part : {u"0.1", u"0.2", u"-0.3"}) // exactly 0 in all, which binary fractions would miss
        changed(u"销售"_s, 5, u"平"_s, *Decimal::parse(QStringView(part)));
    changed(u"销售"_s, 5, u"抵"_s, 40);
    changed(u"进货"_s, 6, u"抵"_s, 40);
    changed(u"进货"_s, 6, u"供"_s, 7);
    changed(u"销售"_s, 6, u"清"_s, 5);
    changed(u"收回欠款"_s, 7, u"清"_s, -5);
    changed(u"支付欠款"_s, 7, u"清"_s, -3);

    const auto balances = [](QWidget *window) { return shownRows(window, "dw_1", u"khmc ready_money"_s); };
    QWidget *customers = openWindow<w_report_cred_group>();
    EXPECT_EQ(balances(customers), QStringList({u"抵 40.00"_s, u"O'Neil 120.00"_s}));
    EXPECT_EQ(balances(openWindow<w_report_debt_group>()),
              QStringList({u"抵 40.00"_s, u"供 7.00"_s, u"清 -3.00"_s, u"O'Neil 150.00"_s}));

    const struct {
        int first, last;
        QString empname;
        bool offset;
        QString heading;
        QStringList expected;
    } cases[] = {
        {1, 7, {}, true, u"冲抵后期间增减"_s, {u"清 3.00"_s, u"O'Neil -30.00"_s}},
        {5, 5, {}, false, u"应收期间增减"_s, {u"抵 40.00"_s, u"O'Neil 20.00"_s}},
        {5, 5, {}, true, u"冲抵后期间增减"_s, {u"抵 40.00"_s, u"O'Neil -130.00"_s}},
        {5, 5, u"王五"_s, true, u"冲抵后期间增减（操作员 王五）"_s, {u"O'Neil 20.00"_s}},
        {6, 6, {}, false, u"应收期间增减"_s, {u"清 5.00"_s}},
        {7, 1, {}, false, u"应收期间增减"_s, {}},
    };
    const DataStore &rows = control<DataWindow>(customers, "dw_1")->store();
    const auto heading = [&rows] { return rows.headerData(1, Qt::Horizontal, Qt::DisplayRole).toString(); };
    EXPECT_EQ(heading(), u"应收余额");
    for (const auto &[first, last, empname, offset, says, expected] : cases) {
        SCOPED_TRACE(first);
        choosePeriod(customers, first, last);
        control<QComboBox>(customers, "ddlb_1")->setCurrentText(empname);
        offset ? refused.erase(offsetPayables) : refused.insert(offsetPayables).second;
        press(customers, "cb_3");
        EXPECT_EQ(balances(customers), expected);
        EXPECT_EQ(heading(), says);
    }
}

TEST_F(AccountsTest, WhatOpensWithItsAnswerFollowsTheBooks)
{
    changed(u"销售"_s, 5, u"甲"_s, 40);
    changed(u"销售"_s, 6, u"乙"_s, 100);
    QWidget *balances = openWindow<w_report_cred_group>(), *account = openWindowOn<w_report_cred>(u"甲"_s),
            *summary = openWindow<w_account_sort>();
    choosePeriod(balances, 5, 6);
    press(balances, "cb_3");
    press(balances, "cb_1"); // sorts by balance, the largest first
    control<DataWindow>(balances, "dw_1")->setCurrent(1);
    choosePeriod(balances, 1, 1); // typed, but not queried

    changed(u"销售"_s, 6, u"甲"_s, 80);
    changed(u"收回欠款"_s, 7, u"甲"_s, -5);
    now = now.addMonths(1);
    for (QWidget *window : {balances, account, summary}) {
        QEvent activated(QEvent::WindowActivate);
        QCoreApplication::sendEvent(window, &activated);
    }
    EXPECT_EQ(shownRows(balances, "dw_1", u"khmc ready_money"_s), QStringList({u"甲 120.00"_s, u"乙 100.00"_s}));
    EXPECT_EQ(control<DataWindow>(balances, "dw_1")->currentRow(), 0);
    EXPECT_EQ(shownRows(account, "dw_1", u"ready_money"_s), QStringList({u"40.00"_s, u"80.00"_s, u"-5.00"_s}));
    EXPECT_THAT(shownRows(summary, "dw_1", u"item month last"_s), testing::Contains(u"应收款增减 0.00 215.00"_s));
    now = now.addMonths(1); // another month, though nothing was stored
    comeBack(summary);
    EXPECT_THAT(shownRows(summary, "dw_1", u"item month last"_s), testing::Contains(u"应收款增减 0.00 0.00"_s));
}

TEST_F(AccountsTest, ADayThatNobodyHasChangedGoesOnWithTheCalendar)
{
    for (const auto &[window, query] : std::initializer_list<std::pair<Window *, const char *>>{
             {openWindow<w_report_cred_group>(), "cb_3"}, {openWindowOn<w_report_cred>(u"甲"_s), "cb_1"}}) {
        auto *first = control<DateBox>(window, "uo_1"), *last = control<DateBox>(window, "uo_2");
        const auto ask = [&, window = window, query = query](int day) {
            now.setDate({2024, 3, day});
            press(window, query);
            return first->text() + u' ' + last->text();
        };
        EXPECT_EQ(ask(8), u"2024/03/08 2024/03/08");
        QTest::keyClick(first, Qt::Key_Down);
        EXPECT_EQ(ask(9), u"2024/03/07 2024/03/09");
        last->setModified(true); // as if typed: a typed last day keeps the first one, too
        first->setModified(false);
        EXPECT_EQ(ask(10), u"2024/03/07 2024/03/09");
    }
}

TEST_F(AccountsTest, AStatementLeadsFromOneBalanceToTheNext)
{
    changed(u"借出款项"_s, 1, u"甲"_s, 100);
    changed(u"收回欠款"_s, 6, u"甲"_s, -30);
    changed(u"期初应收款"_s, 6, u"甲"_s, 5); // comes first on its day
    enter<w_ware_sales>(u"甲"_s, {{u"糖"_s, u"1"_s, u"0.333"_s}, {u"茶"_s, u"2"_s, u"5.005"_s}}, u"4"_s);
    enter<w_ware_sales>(u"甲"_s, {{u"茶"_s, u"1"_s, u"0.334"_s}}, u"0.33"_s);
    enter<w_ware_sales_reback>(u"甲"_s, {{u"茶"_s, u"1"_s, u"5"_s}}, u"2"_s);
    enter<w_ware_stock>(u"甲"_s, {{u"茶"_s, u"1"_s, u"9"_s}}, u"0"_s); // a purchase belongs to the payables
    changed(u"借出款项"_s, 8, u"甲"_s, 50);
    sql(u"UPDATE bill_head SET rq = ? WHERE bh = '20240307-0001'"_s, now.addSecs(60)); // as if saved again later

    auto *window = openWindowOn<w_report_cred>(u"甲"_s);
    choosePeriod(window, 6, 7);
    press(window, "cb_1");
    EXPECT_EQ(
        shownRows(window, "dw_3", u"bh types spmc xssl spsj xsje balance"_s),
        QStringList({u" 上期结余     100.00"_s, u"K3 期初应收款    5.00 105.00"_s, u"K2 收回欠款    -30.00 75.00"_s,
                     u"20240307-0001 销售 糖 1 0.333 0.33 "_s, u"  茶 2 5.005 10.01 "_s, u"  收款   -4.00 81.34"_s,
                     u"20240307-0002 销售 茶 1 0.334 0.33 "_s, u"  收款   -0.33 81.34"_s,
                     u"20240307-0003 销售退货 茶 -1 5.00 -5.00 "_s, u"  退款   2.00 78.34"_s}));
    EXPECT_EQ(control<DataWindow>(window, "dw_3")->store().evaluate(u"sum(change for all)"_s).number(),
              Decimal(7834) / 100);
}

TEST_F(AccountsTest, AStatementSaysFirstWhoseDocumentsItHolds)
{
    changed(u"销售"_s, 1, u"甲"_s, 100);
    auto *window = openWindowOn<w_report_cred>(u"甲"_s);
    const DataStore &statement = control<DataWindow>(window, "dw_3")->store();
    for (const auto &[empname, title] :
         {std::pair(u""_s, u"应收款对账单"_s), std::pair(u"王五"_s, u"应收款对账单（仅含操作员 王五 的单据）"_s)}) {
        control<QComboBox>(window, "ddlb_1")->setCurrentText(empname);
        press(window, "cb_1");
        EXPECT_EQ(statement.shownText(0, *statement.definition().item(u"report_title")), title);
    }
    const QString workbook = folder + u"/对账单.xls"_s;
    n_cst_vu2duvur().of_export_datawindow(*control<DataWindow>(window, "dw_3"), workbook);
    // The title is in the first row.
    EXPECT_THAT(readWorkbooks({workbook}).join(u'\n').toStdString(), testing::HasSubstr("\n1 1 \"应收款对账单"));
}

TEST_F(AccountsTest, ASpreadsheetCanAddUpTheAccountByDays)
{
    changed(u"销售"_s, 7, u"甲"_s, 100);
    auto *window = openWindowOn<w_report_cred>(u"甲"_s);
    press(window, "cb_1"); // makes the statement
    for (const char *list : {"dw_1", "dw_3"}) {
        const QString workbook = folder + u"/%1.xls"_s.arg(QLatin1StringView(list));
        n_cst_vu2duvur().of_export_datawindow(*control<DataWindow>(window, list), workbook);
        // 7 March without a time
        EXPECT_EQ(readWorkbooks({workbook}).filter(u" 45358.0 yyyy-mm-dd"_s).size(), 1) << list;
    }
}

TEST_F(AccountsTest, AnAccountLeadsToItsDocumentsAndShowsWhatBecomesOfThem)
{
    changed(u"期初应收款"_s, 7, u"甲"_s, 100); // comes first on its day
    enter<w_ware_sales>(u"甲"_s, {{u"糖"_s, u"1"_s, u"2"_s}}, u"0"_s);
    enter<w_ware_sales>(u"甲"_s, {{u"茶"_s, u"3"_s, u"5"_s}}, u"0"_s);

    QWidget *balances = openWindow<w_report_cred_group>();
    doubleClickCell(control<DataWindow>(balances, "dw_1"), 0, u"khmc"_s);
    Window *account = openedWindow(u"w_report_cred"_s);
    ASSERT_TRUE(account);
    auto *documents = control<DataWindow>(account, "dw_1");
    EXPECT_EQ(shownRows(account, "dw_1", u"types ready_money"_s),
              QStringList({u"期初应收款 100.00"_s, u"销售 2.00"_s, u"销售 15.00"_s}));

    takeTexts();
    doubleClickCell(documents, 0, u"bh"_s);
    EXPECT_EQ(takeTexts(), QStringList(u"修改期初应收款请选择菜单 ‘系统设置’ — ‘期初建账’ —‘期初应收款’"_s));
    clickCell(documents, 2, u"bh"_s);
    EXPECT_EQ(shownRows(account, "dw_2", u"spmc xssl xsje"_s), QStringList(u"茶 3 15.00"_s));
    operator_rights.right_modify_documents = u"N"_s; // not needed for opening a document from here
    operator_rights.right_sales = u"N"_s;
    press(account, "cb_6");
    EXPECT_EQ(messages.back().title, u"提示"_s);
    EXPECT_EQ(takeTexts(), QStringList(u"您没有商品销售操作权限!"_s));
    operator_rights.right_sales = u"Y"_s;

    press(account, "cb_6");
    QWidget *editor = openedWindow(u"w_ware_sales_modify"_s);
    ASSERT_TRUE(editor);
    type(editor, 0, u"xssl"_s, u"4"_s);
    press(editor, "cb_3");
    ASSERT_TRUE(bringToFront(account));
    EXPECT_EQ(shownRows(account, "dw_1", u"ready_money"_s), QStringList({u"100.00"_s, u"2.00"_s, u"20.00"_s}));
    EXPECT_EQ(documents->currentRow(), 2);
    EXPECT_EQ(shownRows(account, "dw_2", u"xssl"_s), QStringList(u"4"_s));

    press(account, "cb_1");
    press(account, "cb_6"); // in the statement there is nothing to open
    EXPECT_FALSE(openedWindow(u"w_ware_sales_modify"_s));
    account->close();
    ASSERT_TRUE(bringToFront(balances));
    EXPECT_EQ(shownRows(balances, "dw_1", u"khmc ready_money"_s), QStringList(u"甲 122.00"_s));
}

TEST_F(AccountsTest, WhatASupplierIsPaidIsSecretWhereCostsAre)
{
    enter<w_ware_stock>(u"乙"_s, {{u"茶"_s, u"3"_s, u"5"_s}}, u"4"_s);
    for (const QString &hidden : {u"Y"_s, u"N"_s}) {
        operator_rights.right_cost_price = hidden;
        auto *account = openWindowOn<w_report_debt>(u"乙"_s);
        press(account, "cb_1");
        const DataStore &statement = control<DataWindow>(account, "dw_3")->store();
        ASSERT_EQ(statement.rowCount(), 3);
        QStringList amounts;
        for (const Item &item : statement.definition().items)
            if (statement.definition().isShown(item) && statement.shownValue(2, item).isNumber())
                amounts << item.name;
        EXPECT_EQ(amounts, hidden == u"Y" ? QStringList() : QStringList({u"xsje"_s, u"balance"_s, u"compute_2"_s}));
        const Definition &lines = control<DataWindow>(account, "dw_2")->store().definition();
        EXPECT_EQ(lines.isShown(*lines.item(u"jhje")), hidden == u"N");
    }
}
