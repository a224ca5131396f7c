#include "report/documentlist.h"
#include "report/linelist.h"
#include "report/recount.h"
#include "report/w_stock_sales_query_gro.h"
#include "report/w_ware_sales_date.h"
#include "support/lists.h"

template <class W> static Window *open() { return openWindow<W>(); }

/** What a sales line of the trade adds to a report: pieces, worth and cost, negative for a return. */
struct Sold {
    explicit Sold(const Trade::Movement &movement)
        : pieces(-movement.came), worth(pieces * movement.line->price), cost(pieces * movement.line->cost)
    {
    }
    Decimal pieces, worth, cost;
};
static std::vector<Trade::Movement> salesIn(const Trade &trade, const Period &period)
{
    return trade.movements(
        [&](const Trade::Movement &movement) { return movement.document->kind->sells && period.holds(movement.at); });
}

static void add(Figures &figures, const QString &row, const std::vector<Decimal> &numbers)
{
    std::vector<Decimal> &sums = figures.try_emplace(row, numbers.size()).first->second;
    std::ranges::transform(sums, numbers, sums.begin(), std::plus<Decimal>());
}

static const Recount ranking([](TradeTest &shop) {
    const Period period = Period::pick(shop);
    Figures products, customers;
    std::map<QString, Decimal> bought;
    for (const Trade::Movement &movement : salesIn(shop.trade, period)) {
        const Sold sold(movement);
        const std::vector numbers{sold.pieces, sold.worth, sold.cost, sold.worth - sold.cost};
        add(products, movement.line->spmc, numbers);
        add(customers, movement.document->party + u' ' + movement.line->spmc, numbers);
        bought[movement.document->party] += sold.worth;
    }
    for (auto &[names, values] : customers)
        values.push_back(bought[names.section(u' ', 0, 0)]);
    const QStringList numbers{u"xssl"_s, u"xsje"_s, u"xscb"_s, u"gro_pro"_s};
    auto *window = openWindow<w_stock_sales_query_gro>();
    period.ask(window, "cb_6");
    EXPECT_EQ(figures(window, "dw_1", {u"spmc"_s}, numbers), products);
    control<QComboBox>(window, "ddlb_1")->setCurrentIndex(1);
    period.ask(window, "cb_6");
    EXPECT_EQ(figures(window, "dw_2", {u"khmc"_s, u"spmc"_s}, numbers + QStringList{u"khje"_s}), customers);
});

static const Recount days([](TradeTest &shop) {
    const Period period = Period::pick(shop);
    Figures expected;
    for (const Trade::Movement &movement : salesIn(shop.trade, period)) {
        const Sold sold(movement);
        add(expected, movement.at.toString(u"yyyy-MM-dd"_s), {sold.pieces, sold.worth, 0, 0, sold.worth - sold.cost});
    }
    for (const auto &[bh, document] : shop.trade.documents)
        if (document.kind->sells && period.holds(document.at))
            add(expected, document.at.toString(u"yyyy-MM-dd"_s),
                {0, 0, document.sign() * document.value(), document.sign() * document.paid, 0});
    auto *window = openWindow<w_ware_sales_date>();
    period.ask(window, "cb_6");
    EXPECT_EQ(figures(window, "dw_1", {u"rq"_s}, {u"xssl"_s, u"xsje"_s, u"je_sum"_s, u"je_income"_s, u"je_cha"_s}),
              expected);
});

struct SalesTest : GoodsTest {
    SalesTest() { refused.insert(u"是否过滤销售数量为零的商品？"_s); }

    /** Adds a line to the sale `bh`, whose head always says that 20 are due and 5 were paid. */
    static void sell(const QString &bh, const QString &khmc, QDateTime at, const QString &spmc, int xssl, int spsj)
    {
        sql(u"INSERT OR IGNORE INTO bill_head (bh, types, rq, khmc, account_rec, ready_money) "
            "VALUES (?, '销售', ?, ?, 20, 5)"_s,
            bh, at, khmc);
        sql(u"INSERT INTO ware_sales (bh, idbh, types, rq, spmc, xssl, spsj, xsje, xscb) "
            "VALUES (?, (SELECT COUNT(*) + 1 FROM ware_sales WHERE bh = ?), '销售', ?, ?, ?, ?, ?, 2)"_s,
            bh, bh, at, spmc, xssl, spsj, xssl * spsj);
    }
    /** Returns the columns of which an operator with that right_cost_price sees the heading, the cells or a total. */
    static QStringList columnsShownTo(const QString &right, Window *(*open)())
    {
        operator_rights.right_cost_price = right;
        std::set<QString> shown;
        for (DataWindow *window : open()->findChildren<DataWindow *>()) {
            const Definition &list = window->store().definition();
            for (const Item &item : list.items)
                if (item.column >= 0 && list.isShown(item))
                    shown.insert(window->objectName() + u'.' + list.columns[size_t(item.column)].name);
        }
        operator_rights = {};
        deleteWindows();
        return {shown.begin(), shown.end()};
    }
};

TEST_F(SalesTest, RanksProductsByWhatTheyBrought)
{
    sell(u"1"_s, u"张三"_s, now, u"茶"_s, 1, 8);
    sell(u"1"_s, u"张三"_s, now, u"糖"_s, 4, 5);
    sell(u"1"_s, u"张三"_s, now, u"盐"_s, 0, 5);
    auto *window = openWindow<w_stock_sales_query_gro>();
    press(window, "cb_6");
    EXPECT_EQ(shownRows(window, "dw_1", u"spmc"_s), QStringList({u"糖"_s, u"茶"_s, u"盐"_s}));
    EXPECT_EQ(shownRows(window, "dw_1", u"gro_rate"_s), QStringList({u"60.0%"_s, u"75.0%"_s, u"0.0%"_s}));
    press(window, "cb_3");
    EXPECT_EQ(shownRows(window, "dw_1", u"spmc"_s), QStringList({u"茶"_s, u"糖"_s, u"盐"_s}));
    refused.clear();
    press(window, "cb_6");
    EXPECT_EQ(shownRows(window, "dw_1", u"spmc"_s), QStringList({u"糖"_s, u"茶"_s}));
    refused.insert(u"是否过滤销售数量为零的商品？"_s);
    press(window, "cb_6");
    EXPECT_EQ(shownRows(window, "dw_1", u"spmc"_s), QStringList({u"糖"_s, u"茶"_s, u"盐"_s}));
}

TEST_F(SalesTest, RanksCustomersByWhatTheyBoughtInAll)
{
    sell(u"1"_s, u"张三"_s, now, u"茶"_s, 1, 8);
    sell(u"2"_s, u"李四"_s, now, u"茶"_s, 1, 5);
    sell(u"3"_s, u"李四"_s, now, u"糖"_s, 1, 6);
    auto *window = openWindow<w_stock_sales_query_gro>();
    control<QComboBox>(window, "ddlb_1")->setCurrentIndex(1);
    press(window, "cb_6");
    EXPECT_EQ(shownRows(window, "dw_2", u"khmc khje spmc xsje"_s),
              QStringList({u"李四 11.00 糖 6.00"_s, u"  茶 5.00"_s, u"张三 8.00 茶 8.00"_s}));
}

TEST_F(SalesTest, ADayLeadsToItsSales)
{
    const QDateTime late(now.date(), QTime(23, 59, 59, 999));
    sell(u"1"_s, u"O'Neil"_s, now, u"茶"_s, 1, 8);
    sell(u"1"_s, u"O'Neil"_s, now, u"米"_s, 2, 6);
    sell(u"2"_s, u"张三"_s, late, u"糖"_s, 1, 8);
    sell(u"3"_s, u"张三"_s, late.addMSecs(1), u"盐"_s, 1, 8);
    auto *window = openWindow<w_ware_sales_date>();
    press(window, "cb_6");
    doubleClickCell(control<DataWindow>(window, "dw_1"), 0, u"rq"_s);
    auto *day = openedWindow(u"w_ware_sales_date_mx"_s);
    ASSERT_TRUE(day);
    EXPECT_EQ(control<QLabel>(day, "t_2")->text(), u"销售日期：2024-03-07"_s);
    EXPECT_EQ(shownRows(day, "dw_1", u"spmc"_s), QStringList({u"茶"_s, u"米"_s, u"糖"_s}));
    const auto totals = [&day] {
        QStringList shown;
        const DataStore &rows = control<DataWindow>(day, "dw_1")->store();
        for (const Item &item : rows.definition().items)
            if (item.band == u"summary" && rows.definition().isShown(item))
                shown << rows.shownText(0, item);
        return shown.join(u' ');
    };
    EXPECT_EQ(totals(), u"合计 应收金额 40.00 实收金额 10.00 4 28.00");
    control<QComboBox>(day, "ddlb_1")->setCurrentText(u"O'Neil"_s);
    press(day, "cb_1");
    EXPECT_EQ(shownRows(day, "dw_1", u"spmc"_s), QStringList({u"茶"_s, u"米"_s}));
    EXPECT_EQ(totals(), u"合计 应收金额 20.00 实收金额 5.00 3 20.00");
}

TEST_F(SalesTest, CostsShowOnlyToWhoMaySeeThem)
{
    const QString bought = u"dw_1.account_rec dw_1.ready_money dw_2.spjj dw_2.ysje"_s, line = u"dw_1.jhje dw_1.spjj"_s;
    const std::pair<Window *(*)(), QString> windows[] = {
        {open<w_ware_sales_query_dj>, u"dw_2.xscb"_s},
        {open<w_ware_sales_reback_dj>, u"dw_2.xscb"_s},
        {open<w_ware_stock_query_dj>, bought},
        {open<w_ware_stock_reback_dj>, bought},
        {open<w_ware_sales_query>, u""_s},
        {open<w_ware_sales_reback_h>, u""_s},
        {open<w_ware_stock_query>, line},
        {open<w_ware_stock_reback_h>, line},
        {open<w_stock_sales_query_gro>, u"dw_1.gro_pro dw_1.gro_rate dw_1.xscb dw_2.gro_pro dw_2.gro_rate dw_2.xscb"_s},
        {open<w_ware_sales_date>, u"dw_1.je_cha"_s},
    };
    for (const auto &[window, secret] : windows) {
        QStringList all = columnsShownTo(u"N"_s, window);
        for (const QString &column : columnsShownTo(u"Y"_s, window)) {
            all.removeOne(column);
            EXPECT_FALSE(column.contains(u"xscb"_s)) << column.toStdString();
        }
        EXPECT_EQ(all.join(u' '), secret);
    }
}
