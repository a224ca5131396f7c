#include "report/recount.h"
#include "report/stockwindow.h"
#include "report/w_stock_sales_group.h"
#include "report/w_stock_sales_query.h"
#include "report/w_stock_sales_spmc.h"
#include "support/lists.h"

static const QStringList detail{u"spmc"_s, u"spbh"_s, u"ggxh"_s, u"spys"_s, u"mdmc"_s},
    figuresOfStock{u"sl"_s, u"je"_s};

static QStringList textsOf(const Trade::Movement &movement)
{
    const Trade::Line &line = *movement.line;
    return {line.spmc, line.spbh, line.ggxh, line.spys, line.mdmc};
}

/** Returns the quantity and worth of the stock, from the movements that pass the filter, for each combination of name,
 * number, specification, colour and warehouse. */
static Figures recountDetails(const Trade &trade, const Trade::Filter &filter)
{
    Figures details;
    for (const Trade::Movement &movement : trade.movements(filter)) {
        const QStringList texts = textsOf(movement);
        const auto same = [&](const Trade::Movement &other) { return textsOf(other) == texts; };
        details[texts.join(u' ')] = {trade.stock(same), trade.worth(same)};
    }
    return details;
}

static const Recount stock([](TradeTest &shop) {
    const Trade &trade = shop.trade;
    auto *all = openWindow<w_stock_sales_group>();
    press(all, "cb_1");
    Figures products;
    for (const auto &[product, price] : trade.catalogue)
        products[product] = {trade.stock(Trade::of(product)), trade.worth(Trade::of(product))};
    EXPECT_EQ(figures(all, "dw_1", {u"spmc"_s}, figuresOfStock), products);

    control<QComboBox>(all, "ddlb_1")->setCurrentIndex(1);
    press(all, "cb_1");
    EXPECT_EQ(figures(all, "dw_2", detail, figuresOfStock), recountDetails(trade, [](auto &) { return true; }));

    const auto stockOf = [&](Window *window, const QString &name) {
        control<QComboBox>(window, "ddlb_1")->setCurrentText(name);
        press(window, "cb_5");
        return figures(window, "dw_1", detail, figuresOfStock);
    };
    EXPECT_EQ(stockOf(openWindow<w_stock_sales_query_mdmc>(), u"门店"_s),
              recountDetails(trade, [](auto &movement) { return movement.line->mdmc == u"门店"; }));
    EXPECT_EQ(stockOf(openWindow<w_stock_sales_query_spmc>(), u"品2"_s), recountDetails(trade, Trade::of(u"商品2"_s)));
});

static const Recount movements([](TradeTest &shop) {
    const QString product = u"商品%1"_s.arg(shop.pick(1, 6));
    auto *window = openWindowOn<w_stock_sales_spmc>(QStringList(product));
    Figures expected;
    int balance = 0;
    for (const auto &[at, bh, idbh, document, line, came] : shop.trade.movements(Trade::of(product))) {
        const bool sells = document->kind->sells;
        balance += came;
        expected[u"%1 %2 %3"_s.arg(bh, QString::number(idbh), document->party)] = {sells ? 0 : came, sells ? -came : 0,
                                                                                   balance};
    }
    EXPECT_EQ(figures(window, "dw_1", {u"bh"_s, u"idbh"_s, u"khmc"_s}, {u"jhsl"_s, u"xssl"_s, u"sl"_s}), expected);
    EXPECT_EQ(control<DataWindow>(window, "dw_1")->store().definition().item(u"t_4")->text.value,
              shop.trade.worth(Trade::of(product)).toString(2));
});

static const Recount summary([](TradeTest &shop) {
    const Period period = Period::pick(shop);
    auto *window = openWindow<w_stock_sales_query>();
    period.ask(window, "cb_6");
    Figures expected;
    std::set<QString> moved;
    for (const auto &[at, bh, idbh, document, line, came] : shop.trade.movements([](auto &) { return true; })) {
        const bool opening = document == &shop.trade.openingStock;
        if (at.date() > period.last && !opening)
            continue;
        auto &row = expected.try_emplace(line->spmc, 6).first->second; // before, bought, paid, sold, earned, after
        const bool within = at.date() >= period.first && !opening, sells = document->kind->sells;
        row[5] += came;
        if (within) {
            moved.insert(line->spmc);
            row[sells ? 3 : 1] += sells ? -came : came;
            row[sells ? 4 : 2] += (sells ? -came : came) * line->price;
        } else {
            row[0] += came;
        }
    }
    std::erase_if(expected, [&](const auto &row) { return !moved.contains(row.first); });
    EXPECT_EQ(figures(window, "dw_1", {u"spmc"_s}, {u"qcsl"_s, u"jhsl"_s, u"jhje"_s, u"xssl"_s, u"xsje"_s, u"jcsl"_s}),
              expected);
});

struct StockTest : GoodsTest {
    StockTest() { refused.insert(u"是否隐藏库存数量为零的商品？"_s); }

    static void buy(const QString &spmc, int jhsl, double spjj, const QString &spys = u"红"_s)
    {
        static int line = 0;
        sql(u"INSERT INTO ware_stock (bh, idbh, types, rq, spmc, spbh, ggxh, spys, mdmc, jhsl, spjj, ysje) "
            "VALUES ('J', ?, '进货', '2024-01-01 00:00:00.000', ?, 'B', 'G', ?, '仓库', ?, ?, 0)"_s,
            ++line, spmc, spys, jhsl, Decimal::parse(QString::number(spjj)));
    }
    static void sell(const QString &spmc, int xssl, QDate day, const QString &types = u"销售"_s)
    {
        static int line = 0;
        sql(u"INSERT INTO ware_sales (bh, idbh, types, rq, spmc, spbh, ggxh, spys, mdmc, xssl, spsj, xsje, xscb) "
            "VALUES ('X', ?, ?, ?, ?, 'B', 'G', '红', '仓库', ?, 0, 0, 0)"_s,
            ++line, types, day, spmc, xssl);
    }
    static QString row(QWidget *window, const char *list, const QString &spmc)
    {
        DataStore &rows = control<DataWindow>(window, list)->store();
        const int row = rows.find(u"spmc = "_s + quoted(spmc));
        QStringList shown;
        for (const QString &column : {u"sl"_s, u"je"_s, u"flag1"_s, u"flag2"_s})
            if (const int at = rows.definition().column(column); row >= 0 && at >= 0)
                shown << rows.index(row, at).data().toString();
        return shown.join(u' ');
    }
};

TEST_F(StockTest, SaysWhatSellsAndWhatIsShort)
{
    struct {
        int bought, sold;
        std::optional<int> daysAgo, least;
        QString byName;
    } const cases[] = {
        {5, 1, 0, {}, u"4 8.00 正常 "_s},         {5, 1, 30, 3, u"4 8.00 正常 "_s},
        {5, 1, 31, 4, u"4 8.00 滞销 库存不足"_s}, {5, 1, 60, {}, u"4 8.00 滞销 "_s},
        {5, 1, 61, {}, u"4 8.00 积压 "_s},        {5, 1, -1, {}, u"4 8.00 正常 "_s},
        {5, 0, {}, {}, u"5 10.00 正常 "_s},       {1, 3, 61, {}, u"-2 0.00 负库存 库存不足"_s},
        {3, 3, 61, {}, u"0 0.00  库存不足"_s},    {0, 0, {}, 5, u" 0.00  "_s},
    };
    int product = 0;
    for (const auto &[bought, sold, daysAgo, least, byName] : cases) {
        const QString spmc = QString::number(++product);
        sql(u"INSERT INTO commod (spmc, kcslmin) VALUES (?, ?)"_s, spmc, least ? Value(*least) : Value());
        if (bought)
            buy(spmc, bought, 2);
        if (daysAgo)
            sell(spmc, sold, now.date().addDays(-*daysAgo));
    }
    sell(u"5"_s, -1, now.date(), u"销售退货"_s); // a return is no sale: product 5 stays 积压
    auto *window = openWindow<w_stock_sales_group>();
    press(window, "cb_1");
    for (int i = 0; i < product; ++i)
        EXPECT_EQ(row(window, "dw_1", QString::number(i + 1)), i == 4 ? u"5 10.00 积压 "_s : cases[i].byName) << i;
}

TEST_F(StockTest, TheDetailsOfAProductStandInOrder)
{
    for (const QString &spys : {u"C"_s, u"A"_s, u"E"_s, u"B"_s, u"D"_s})
        buy(u"茶"_s, 5, 2, spys);
    auto *window = openWindow<w_stock_sales_query_spmc>();
    press(window, "cb_5");
    EXPECT_EQ(shownRows(window, "dw_1", u"spys"_s), QStringList({u"A"_s, u"B"_s, u"C"_s, u"D"_s, u"E"_s}));
}

TEST_F(StockTest, ADetailHasThePriceOfItsOwnProduct)
{
    sql(u"INSERT INTO commod (spmc, spbh, spjj) VALUES ('茶', 'A', 9), ('茶', 'B', 2), ('糖', 'A', 5)"_s);
    buy(u"茶"_s, 1, 1);
    buy(u"糖"_s, 1, 1);
    auto *window = openWindow<w_stock_sales_group>();
    control<QComboBox>(window, "ddlb_1")->setCurrentIndex(1);
    press(window, "cb_1");
    EXPECT_EQ(shownRows(window, "dw_2", u"spmc spjj"_s), QStringList({u"茶 2.00"_s, u"糖 5.00"_s}));
}

TEST_F(StockTest, ADetailThatLacksATextIsCoveredByAnyPurchase)
{
    buy(u"茶"_s, 8, 2);
    buy(u"茶"_s, 5, 3, u""_s);
    buy(u"茶"_s, 4, 2.5);
    auto *window = openWindow<w_stock_sales_query_spmc>();
    press(window, "cb_5");
    EXPECT_EQ(figures(window, "dw_1", {u"spys"_s}, {u"sl"_s, u"je"_s}),
              (Figures{{u"红"_s, {12, 26}}, {u""_s, {5, 13}}})); // 13: 4 at 2.5 and 1 at 3
}

TEST_F(StockTest, WhatWasHiddenComesBackAndCostsStayHidden)
{
    buy(u"茶"_s, 8, 2);
    buy(u"糖"_s, 8, 2);
    sell(u"糖"_s, 8, now.date());
    operator_rights.right_cost_price = u"Y"_s;
    auto *window = openWindow<w_stock_sales_query_mdmc>();
    auto *movements = openWindowOn<w_stock_sales_spmc>(QStringList(u"茶"_s));
    operator_rights = {};
    control<QComboBox>(window, "ddlb_1")->setCurrentText(u"仓库"_s);
    const DataStore &rows = control<DataWindow>(window, "dw_1")->store();
    std::vector<int> shown;
    for (bool hide : {false, true, false}) {
        answerMessages = [hide](const Question &question) {
            EXPECT_EQ(question.text, u"是否隐藏库存数量为零的商品？"_s);
            EXPECT_FALSE(openedWindow(u"w_tipsabc"_s)); // the BusyMessage has closed before the question
            return hide;
        };
        press(window, "cb_5");
        shown.push_back(rows.rowCount());
    }
    EXPECT_EQ(shown, std::vector({2, 1, 2}));
    const auto isShown = [](QWidget *window, const QString &object) {
        const Definition &list = control<DataWindow>(window, "dw_1")->store().definition();
        return list.isShown(*list.item(object));
    };
    EXPECT_TRUE(isShown(window, u"compute_2"_s));
    for (const QString &cost : {u"je"_s, u"spjj"_s, u"compute_3"_s})
        EXPECT_FALSE(isShown(window, cost)) << cost.toStdString();
    for (const QString &cost : {u"spjj"_s, u"t_3"_s, u"t_4"_s}) // t_3 and t_4: the stock's worth
        EXPECT_FALSE(isShown(movements, cost)) << cost.toStdString();
}

TEST_F(StockTest, ASortedListOfMovementsKeepsTheWorthOfTheStock)
{
    sql(u"INSERT INTO ware_stock (bh, idbh, types, rq, spmc, mdmc, jhsl, spjj, ysje) VALUES "
        "('1', 1, '进货', '2024-01-01', '茶', '仓库', 10, 5, 50), ('3', 1, '进货', '2024-01-03', '茶', '仓库', 1, 9, 9)"_s);
    sell(u"茶"_s, 8, QDate(2024, 1, 2));
    auto *window = openWindowOn<w_stock_sales_spmc>(QStringList(u"茶"_s));
    press(window, "cb_2");
    sell(u"糖"_s, 1, now.date());
    comeBack(window); // the books have changed, and it reads them again
    EXPECT_EQ(shownRows(window, "dw_1", u"sl"_s), QStringList({u"2"_s, u"3"_s, u"10"_s}));
    // The worth of the stock: 1 at 9 and 2 at 5.
    EXPECT_EQ(control<DataWindow>(window, "dw_1")->store().definition().item(u"t_4")->text.value, u"19.00");
}
