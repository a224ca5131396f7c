#include "report/booking.h"
#include "report/w_account_sort.h"
#include "report/w_report_day_query.h"
#include "report/w_report_in_ex.h"
#include "runtime/fields.h"
#include "support/lists.h"

static const Recount journal([](TradeTest &shop) {
    auto *window = openWindow<w_report_in_ex>();
    const Period period = Period::pick(shop);
    Figures documents, parties;
    for (const Booking &booking : bookings(shop.trade)) {
        if (booking.source == Booking::Opening || !period.holds(booking.at))
            continue;
        const Decimal income = booking.income ? booking.worth.abs() : 0, outlay = booking.worth.abs() - income;
        documents[booking.bh + u' ' + booking.party] = {income, outlay, booking.money.abs()};
        auto &party = parties.try_emplace(booking.party, 3).first->second;
        party = {party[0] + 1, party[1] + income, party[2] + outlay};
    }
    period.ask(window, "cb_1");
    EXPECT_EQ(figures(window, "dw_1", {u"bh"_s, u"khmc"_s}, {u"income"_s, u"outlay"_s, u"ready_money"_s}), documents);
    control<QComboBox>(window, "ddlb_1")->setCurrentIndex(1);
    press(window, "cb_1");
    EXPECT_EQ(figures(window, "dw_2", {u"khmc"_s}, {u"djsl"_s, u"income"_s, u"outlay"_s}), parties);
});

static const Recount days([](TradeTest &shop) {
    auto *window = openWindow<w_report_day_query>();
    const Period period = Period::pick(shop);
    period.ask(window, "cb_6");
    const QStringList columns{u"xsje"_s,      u"income"_s,  u"je_sumin"_s, u"xsje_ys"_s,   u"income_ys"_s,
                              u"je_cred"_s,   u"jhje"_s,    u"outlay"_s,   u"je_sumout"_s, u"jhje_yf"_s,
                              u"outlay_yf"_s, u"je_debt"_s, u"djsl"_s,     u"je_qc"_s,     u"je_cha"_s};
    const QDateTime opened = shop.trade.cashOpenedAt;
    Figures expected;
    Decimal cash;
    for (const Booking &booking : bookings(shop.trade)) {
        cash += booking.isIncome() ? booking.money : -booking.money;
        if (!period.holds(booking.at))
            continue;
        auto &day = expected.try_emplace(booking.at.toString(u"yyyy-MM-dd"), columns.size()).first->second;
        Decimal *side = &day[booking.isIncome() ? 0 : 6], *part = side + (booking.source == Booking::Goods ? 0 : 1);
        part[0] += booking.worth;
        side[2] += booking.worth;
        part[3] += booking.worth - booking.money;
        day[booking.receivable ? 5 : 11] += booking.owed;
        day[12] += booking.source == Booking::Opening ? 0 : 1;
        day[13] = opened.isValid() && opened.date() <= booking.at.date() ? shop.trade.openingCash : 0;
        day[14] = cash + day[13];
    }
    std::erase_if(expected, [](const auto &day) { return day.second[12].isZero(); });
    EXPECT_EQ(figures(window, "dw_1", {u"rq"_s}, columns), expected);
});

/** Returns the lines of the business summary that aren't all 0: sums of this month, of last month and of all time. */
static Figures summaryLines()
{
    Figures lines = figures(openWindow<w_account_sort>(), "dw_1", {u"item"_s}, {u"month"_s, u"last"_s, u"ever"_s});
    std::erase_if(lines, [](const auto &line) { return line.second == std::vector<Decimal>(3); });
    return lines;
}

static const Recount summary([](TradeTest &shop) {
    Figures expected{{u"现金结余"_s, std::vector(3, shop.trade.openingCash)}};
    const int thisMonth = shop.now.date().year() * 12 + shop.now.date().month();
    for (const Booking &booking : bookings(shop.trade)) {
        const int ago = thisMonth - booking.at.date().year() * 12 - booking.at.date().month();
        const auto add = [&](const QString &line, Decimal money, bool upToThen = false) {
            std::vector<Decimal> &figures = expected.try_emplace(line, 3).first->second;
            for (size_t month : {0, 1})
                if (ago == int(month) || (upToThen && ago > int(month)))
                    figures[month] += money;
            figures[2] += money;
        };
        const bool in = booking.isIncome();
        if (booking.source == Booking::Goods)
            add(in ? u"销售收款"_s : u"进货付款"_s, booking.money);
        else if (booking.source == Booking::Cash)
            add((in && !booking.receivable ? u"其中："_s : QString()) + booking.types, booking.money);
        add(in ? u"收入合计"_s : u"支出合计"_s, booking.money);
        add(u"现金结余"_s, in ? booking.money : -booking.money, true);
        add(booking.receivable ? u"应收款增减"_s : u"应付款增减"_s, booking.owed);
    }
    std::erase_if(expected, [](const auto &line) { return line.second == std::vector<Decimal>(3); });
    EXPECT_EQ(summaryLines(), expected);
});

/**
 * The journal (w_report_in_ex): cb_1 queries, cb_6 opens the current document and cb_3 deletes it. It shows one of four
 * lists: dw_1 has all documents, dw_2 the parties, dw_3 one party's documents, dw_10 only income or only expenses.
 */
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
    /** Returns the name of the list that the journal shows. */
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

TEST_F(JournalTest, FollowsTheBooksOnceItHasBeenAsked)
{
    QWidget *journal = openWindow<w_report_in_ex>();
    enter<w_ware_sales>(u"甲"_s, u"10"_s, u"4"_s);
    EXPECT_EQ(shownRows(journal, "dw_1", u"khmc"_s), QStringList());
    press(journal, "cb_1");
    enter<w_ware_sales>(u"乙"_s, u"3"_s, u"3"_s);
    ASSERT_TRUE(bringToFront(journal));
    EXPECT_EQ(shownRows(journal, "dw_1", u"khmc"_s), QStringList({u"甲"_s, u"乙"_s}));
}

TEST_F(JournalTest, KeepsItsPartyWhenAnotherComesInAbove)
{
    enter<w_ware_sales>(u"乙"_s, u"3"_s, u"3"_s);
    QWidget *journal = openWindow<w_report_in_ex>();
    choose(journal, "ddlb_1", u"按客户名称显示"_s);
    press(journal, "cb_1");
    enter<w_ware_sales>(u"丙"_s, u"3"_s, u"3"_s);
    ASSERT_TRUE(bringToFront(journal));
    auto *parties = control<DataWindow>(journal, "dw_2");
    EXPECT_EQ(shownRows(journal, "dw_2", u"khmc"_s), QStringList({u"丙"_s, u"乙"_s}));
    EXPECT_EQ(parties->currentRow(), 1);
}

TEST_F(JournalTest, ShowsItsDocumentsInFourWays)
{
    enter<w_ware_sales>(u"甲"_s, u"10"_s, u"4"_s);
    enter<w_ware_sales_reback>(u"甲"_s, u"3"_s, u"3"_s);
    enter<w_ware_stock>(u"乙"_s, u"7"_s, u"0"_s);
    pay(u"S1"_s, u"预收货款"_s, QDateTime(QDate(2024, 3, 7), QTime(23, 59, 59)), u"甲"_s, -20); // given back
    pay(u"S2"_s, u"营业费用"_s, QDateTime(QDate(2024, 3, 8), QTime(0, 0)), u"房租"_s, 50);
    sql(u"UPDATE bill_in_ex SET rq = ? WHERE bh = '20240307-0001'"_s, now.addSecs(60)); // as if saved again later

    QWidget *journal = openWindow<w_report_in_ex>();
    EXPECT_EQ(listOf(journal), u"dw_1");
    EXPECT_EQ(shownRows(journal, "dw_1", u"bh"_s), QStringList());
    press(journal, "cb_1");
    EXPECT_EQ(shownRows(journal, "dw_1", u"types khmc income outlay ready_money"_s),
              QStringList({u"销售 甲 10.00  4.00"_s, u"销售退货 甲  3.00 3.00"_s, u"进货 乙  7.00 0.00"_s,
                           u"预收款项 甲 -20.00  -20.00"_s}));

    choose(journal, "ddlb_1", u"按客户名称显示"_s);
    EXPECT_EQ(listOf(journal), u"dw_1"); // the list changes with the query only
    press(journal, "cb_1");
    EXPECT_EQ(shownRows(journal, "dw_2", u"khmc djsl income outlay"_s),
              QStringList({u"甲 3 -10.00 3.00"_s, u"乙 1 0.00 7.00"_s}));
    doubleClickCell(control<DataWindow>(journal, "dw_2"), 0, u"khmc"_s);
    EXPECT_EQ(listOf(journal), u"dw_3");
    EXPECT_EQ(shownRows(journal, "dw_3", u"types"_s), QStringList({u"销售"_s, u"销售退货"_s, u"预收款项"_s}));

    const Definition &items = control<DataWindow>(journal, "dw_10")->store().definition();
    const auto totals = [&items] {
        return std::pair(items.isShown(*items.item(u"compute_2")), items.isShown(*items.item(u"compute_3")));
    };
    const auto offered = [journal] {
        const auto *box = control<QComboBox>(journal, "ddlb_2");
        QStringList texts;
        for (int i = 0; i < box->count(); ++i)
            texts << box->itemText(i);
        return texts.join(u' ');
    };
    EXPECT_EQ(offered(), QString());
    choose(journal, "ddlb_1", u"按费用项目显示"_s);
    EXPECT_EQ(offered(), u"营业费用 其他费用 支付欠款 借出款项 进货 销售退货 预付款项");
    press(journal, "cb_1");
    EXPECT_EQ(shownRows(journal, "dw_10", u"types"_s), QStringList({u"销售退货"_s, u"进货"_s}));
    EXPECT_EQ(totals(), std::pair(false, true));
    choose(journal, "ddlb_1", u"按收入项目显示"_s);
    EXPECT_EQ(offered(), u"借入款项 收回欠款 其他收入 营业收入 销售 库存退货 预收款项");
    press(journal, "cb_1");
    EXPECT_EQ(listOf(journal), u"dw_10");
    EXPECT_EQ(totals(), std::pair(true, false));
    choose(journal, "ddlb_2", u"预收款项"_s);
    EXPECT_EQ(shownRows(journal, "dw_10", u"types"_s), QStringList(u"预收款项"_s));
    press(journal, "cb_1");
    EXPECT_EQ(shownRows(journal, "dw_10", u"types"_s), QStringList({u"销售"_s, u"预收款项"_s}));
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

    operator_rights.right_modify_documents = u"N"_s; // the journal requires it for opening, not for deleting
    press(journal, "cb_6");
    EXPECT_EQ(takeTexts(), QStringList(u"您没有单据修改操作权限!"_s));
    press(journal, "cb_3");
    EXPECT_EQ(takeTexts(), QStringList(u"您确定要删除销售单 20240307-0001 ？"_s));
    EXPECT_EQ(shownRows(journal, "dw_1", u"types"_s), QStringList({u"进货"_s, u"销售退货"_s}));
    EXPECT_EQ(byDate->currentRow(), 0);

    choose(journal, "ddlb_1", u"按客户名称显示"_s);
    press(journal, "cb_1");
    for (const char *button : {"cb_6", "cb_3"}) // the current row is a party: nothing to open or delete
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
    EXPECT_EQ(shownRows(journal, "dw_3", u"types"_s), QStringList(u"销售退货"_s));
    EXPECT_EQ(stored(u"types"_s, u"bill_head"_s), QStringList(u"销售退货"_s));
}

TEST_F(JournalTest, HalfADateEndsAQueryAndADeletionBeforeTheyBegin)
{
    enter<w_ware_sales>(u"甲"_s, u"10"_s, u"4"_s);
    QWidget *journal = openWindow<w_report_in_ex>();
    choose(journal, "ddlb_1", u"按收入项目显示"_s);
    press(journal, "cb_1");
    control<uo_comctl_datetime>(journal, "uo_1")->setText(u"2024/3"_s);
    takeTexts();
    EXPECT_THROW(press(journal, "cb_3"), InvalidText);
    EXPECT_EQ(takeTexts(), QStringList());
    choose(journal, "ddlb_1", u"按费用项目显示"_s);
    EXPECT_THROW(press(journal, "cb_1"), InvalidText);
    const DataStore &items = control<DataWindow>(journal, "dw_10")->store();
    EXPECT_EQ(items.rowCount(), 1);
    EXPECT_TRUE(items.definition().isShown(*items.definition().item(u"compute_2")));
}

TEST_F(JournalTest, ADayLeadsToItsDocuments)
{
    pay(u"S1"_s, u"营业收入"_s, QDateTime(QDate(2024, 3, 6), QTime(23, 59, 59)), u"O'Neil"_s, 20);
    pay(u"S2"_s, u"营业费用"_s, QDateTime(QDate(2024, 3, 7), QTime(0, 0)), u"房租"_s, 50);
    pay(u"S3"_s, u"营业收入"_s, QDateTime(QDate(2024, 3, 7), QTime(23, 59, 59)), u"O'Neil"_s, 5);
    sql(u"INSERT INTO cash_bill (bh, types, rq, ready_money) VALUES ('期初现金', '建账金额', ?, 100)"_s,
        QDate(2024, 3, 7));
    QWidget *report = openWindow<w_report_day_query>();
    typePeriod(report, {2024, 3, 1}, {2024, 3, 7});
    press(report, "cb_6");
    EXPECT_EQ(shownRows(report, "dw_1", u"rq djsl je_qc je_cha"_s),
              QStringList({u"2024-03-06 1 0.00 20.00"_s, u"2024-03-07 2 100.00 75.00"_s}));

    doubleClickCell(control<DataWindow>(report, "dw_1"), 1, u"djsl"_s);
    Window *day = openedWindow(u"w_report_day_query_mx"_s);
    ASSERT_TRUE(day);
    EXPECT_EQ(shownRows(day, "dw_1", u"bh"_s), QStringList({u"S2"_s, u"S3"_s}));
    control<QComboBox>(day, "ddlb_1")->setCurrentText(u"O'Neil"_s);
    press(day, "cb_3");
    EXPECT_EQ(shownRows(day, "dw_1", u"bh"_s), QStringList(u"S3"_s));
}

TEST_F(JournalTest, TheSummaryCountsByMonths)
{
    now = QDateTime(QDate(2023, 3, 31), QTime(8, 0)); // the month before has no 31st
    const QTime lastSecond(23, 59, 59);
    pay(u"S1"_s, u"其他收入"_s, QDateTime(QDate(2023, 1, 31), lastSecond), u"甲"_s, 1);
    pay(u"S2"_s, u"其他收入"_s, QDateTime(QDate(2023, 2, 28), lastSecond), u"甲"_s, 20);
    pay(u"S3"_s, u"借入款项"_s, QDateTime(QDate(2023, 3, 31), lastSecond), u"甲"_s, 300);
    pay(u"S4"_s, u"支付欠款"_s, QDateTime(QDate(2023, 4, 1), QTime(0, 0)), u"甲"_s, 4000);
    sql(u"INSERT INTO cash_bill (bh, types, rq, ready_money) VALUES ('期初现金', '建账金额', ?, 50000)"_s,
        QDate(2023, 4, 1)); // opening cash counts for all months, whatever its day

    EXPECT_EQ(summaryLines(), (Figures{{u"其他收入"_s, {0, 20, 21}},
                                       {u"收入合计"_s, {300, 20, 321}},
                                       {u"其中：借入款项"_s, {300, 0, 300}},
                                       {u"支付欠款"_s, {0, 0, 4000}},
                                       {u"支出合计"_s, {0, 0, 4000}},
                                       {u"现金结余"_s, {50321, 50021, 46321}}}));
}
