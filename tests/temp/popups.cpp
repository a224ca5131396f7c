#include "support/fixture.h"
#include "support/lists.h"
#include "temp/picklist.h"
#include "temp/w_query_khmc.h"
#include "temp/w_sptm_query.h"
#include <QLineEdit>
#include <QPushButton>

static QString shown(const Value &value) { return value.isNumber() ? value.number()->toString() : value.text(); }
static QString shown(const QString &text) { return text; }
static QString shown(const FoundProduct &p)
{
    const auto price = [](const std::optional<Decimal> &price) { return price ? price->toString() : u"-"_s; };
    return QStringList{p.spmc, p.spbh, p.ggxh, p.spdw, p.spys, price(p.spjj), price(p.spsj1), p.sptm}.join(u'|');
}

struct PopupTest : ProgramTest {
    PopupTest()
    {
        Transaction saving;
        const auto product = [](const QString &spmc, int spjj, std::optional<Decimal> spsj2) {
            SQLCA.execute(u"INSERT INTO commod (spmc, spbh, ggxh, spys, spdw, spjj, spsj1, spsj2, spsj3) "
                          "VALUES (?, 'A1', '500ml', '蓝', '瓶', ?, 12.5, ?, 10)"_s,
                          spmc, spjj, spsj2);
        };
        product(u"矿泉水"_s, 7, 11);
        product(u"O'Neil 100% <b>水</b>"_s, 8, {});
        product(u"绿茶"_s, 9, 11);
        for (const QString &sptm : {u"6902"_s, u"6901"_s})
            SQLCA.execute(u"INSERT INTO commod_sptm (sptm, spmc, spbh, ggxh, spys, spdw, spjj) "
                          "VALUES (?, '矿泉水', 'A1', '500ml', '蓝', '瓶', 7)"_s,
                          sptm);
        for (const QString &khmc : {u"大华商店"_s, u"华联"_s, u"<i>O'Neil</i> 50%"_s})
            SQLCA.execute(u"INSERT INTO clientml (khmc, flag) VALUES (?, '客户')"_s, khmc);
        for (const auto &[bh, quantity, price] : {std::tuple(1, 5, 6), std::tuple(2, 5, 7), std::tuple(3, -1, 99)})
            SQLCA.execute(u"INSERT INTO ware_stock (bh, idbh, types, rq, spmc, jhsl, spjj, ysje) "
                          "VALUES (?, 1, '进货', '2024-03-01', '矿泉水', ?, ?, 0)"_s,
                          QString::number(bh), quantity, price);
        saving.commit();
    }

    /** Calls choose(asked), types a text into the list that opens and presses keys there. Returns the answer of
     * choose(), or "nothing". */
    template <class W, class Choose>
    QString chosen(Choose choose, const QString &asked, const QString &typed, std::vector<Qt::Key> keys)
    {
        whenShown<W>([&](W *list) {
            QPointer<W> watched = list;
            EXPECT_TRUE(QTest::qWaitForWindowActive(list));
            typeText(typed);
            for (Qt::Key key : keys)
                if (watched->isVisible())
                    pressKey(key);
            if (watched->isVisible())
                pressKey(Qt::Key_Escape);
        });
        const auto answer = choose(asked);
        return answer ? shown(*answer) : u"nothing"_s;
    }
};

TEST_F(PopupTest, ListsAnswerWithTheChosenRow)
{
    const auto enter = Qt::Key_Return, down = Qt::Key_Down;
    const auto product = [this](auto... keys) {
        return chosen<w_ware_stock_spmc_find>([](const QString &typed) { return chooseProduct(typed, {}); }, keys...);
    };
    const QString water = u"矿泉水|A1|500ml|瓶|蓝|7|12.5|"_s;
    EXPECT_EQ(product(u"水"_s, QString(), std::vector{enter}), water);
    // All three products have the number A1; the second of them is 绿茶.
    EXPECT_EQ(product(u"A1"_s, QString(), std::vector{down, enter}), u"绿茶|A1|500ml|瓶|蓝|9|12.5|");
    EXPECT_EQ(product(u"茶"_s, u"泉"_s, std::vector{enter}), water);   // 泉 is found within the name
    EXPECT_EQ(product(u"茶"_s, u"6902"_s, std::vector{enter}), water); // a scanned barcode
    EXPECT_EQ(product(u"水"_s, u"O'Neil 100% <b>"_s, std::vector{enter}),
              u"O'Neil 100% <b>水</b>|A1|500ml|瓶|蓝|8|12.5|");
    EXPECT_EQ(product(u"水"_s, u"无"_s, std::vector{enter}), u"nothing"); // the list stays open until Esc
    // An emptied search field lists the products with 茶 again.
    EXPECT_EQ(product(u"茶"_s, u"泉"_s, std::vector{Qt::Key_Backspace, enter}), u"绿茶|A1|500ml|瓶|蓝|9|12.5|");

    // The text that a list of parties opens with is found anywhere in a name, a text typed later only at its beginning.
    const auto party = [this](auto... keys) { return chosen<w_gysml_find>(chooseParty, keys...); };
    EXPECT_EQ(party(u"华"_s, QString(), std::vector{down, enter}), u"华联");
    EXPECT_EQ(party(u"华"_s, u"华"_s, std::vector{enter}), u"华联");
    EXPECT_EQ(party(u"50%"_s, QString(), std::vector{enter}), u"<i>O'Neil</i> 50%");

    // Barcodes and prices of the product that a line holds.
    EXPECT_EQ(chosen<w_ware_stock_sptm_find>(chooseBarcode, u"矿泉水"_s, {}, {down, enter}), u"6902");
    EXPECT_EQ(chosen<w_ware_stock_sptm_find>(chooseBarcode, u"绿茶"_s, {}, {enter}), u"nothing");
    EXPECT_EQ(chosen<w_commod_lsjchoose>(chooseSalePrice, u"矿泉水"_s, {}, {down, enter}), u"11");
    EXPECT_EQ(chosen<w_commod_lsjchoose>(chooseSalePrice, u"O'Neil 100% <b>水</b>"_s, {}, {down, enter}), u"0");
    EXPECT_EQ(chosen<w_commod_cbjchoose>(chooseCostPrice, u"矿泉水"_s, {}, {enter}), u"7"); // the latest purchase
    EXPECT_EQ(takeTexts(), QStringList());
}

TEST_F(PopupTest, PriceListsWithoutRowsSaySoAndDoNotOpen)
{
    EXPECT_FALSE(chooseSalePrice(u"没有"_s));
    EXPECT_FALSE(chooseCostPrice(u"没有"_s));
    EXPECT_EQ(takeTexts(),
              QStringList({u"商品目录中没有找到符合条件的商品信息！"_s, u"没有找到符合条件的进货记录！"_s}));
}

TEST_F(PopupTest, EachBarcodeBecomesALine)
{
    sql(u"INSERT INTO commod_sptm (sptm, spmc, spbh, ggxh, spys, spdw, spjj) " // a second row with the same barcode
        "SELECT sptm, spmc, spbh, ggxh, spys, spdw, spjj FROM commod_sptm WHERE sptm = '6901'"_s);
    QStringList scanned;
    whenShown<w_sptm_query>([&](w_sptm_query *window) {
        QObject::connect(window, &w_sptm_query::scanned,
                         [&](const FoundProduct &product) { scanned << shown(product); });
        EXPECT_TRUE(QTest::qWaitForWindowActive(window));
        auto *sle_1 = control<QLineEdit>(window, "sle_1");
        const auto scan = [&](const char *sptm) {
            typeText(QLatin1String(sptm));
            pressKey(Qt::Key_Return);
            return (std::exchange(scanned, {}) + takeTexts()).join(u' ');
        };
        const QString water = u"矿泉水|A1|500ml|瓶|蓝|7|12.5|6901"_s;
        EXPECT_EQ(scan("6901"), water);
        EXPECT_EQ(scan("6901"), water); // a second scan is a second line
        EXPECT_EQ(scan(""), u"");
        EXPECT_EQ(scan("123"), u"|||||-|-|123 没有找到符合条形码的商品信息！"); // unknown: its line gets a name later
        EXPECT_EQ(sle_1->text(), u"123");
        EXPECT_EQ(scan("6901"), water); // replaces the unknown barcode in the field

        const auto notices = std::exchange(answerMessages, nullptr);
        whenShown<QMessageBox>([](QMessageBox *notice) { // the scanner goes on while the notice is open
            for (char key : std::string("6901\t6901\r"))
                QTest::keyPress(notice->windowHandle(), key);
        });
        EXPECT_EQ(scan("123"), u"|||||-|-|123 "_s + water + u' ' + water);
        answerMessages = notices;
        EXPECT_TRUE(bringToFront(window));

        // Closing the window with half a barcode in its field reports nothing.
        typeText(u"69"_s);
        QTest::mouseClick(control<QPushButton>(window, "cb_1"), Qt::LeftButton);
    });
    runPopup<w_sptm_query>();
    EXPECT_EQ(scanned + takeTexts(), QStringList());
}

TEST_F(PopupTest, AKeywordLeadsToTheFirstRowThatHasIt)
{
    DataWindow list;
    const auto found = [&](const QString &column, const QString &typed, Qt::Key key = Qt::Key_Return) {
        list.setCurrent(2);
        whenShown<w_query_khmc>([&](w_query_khmc *dialog) {
            EXPECT_TRUE(QTest::qWaitForWindowActive(dialog));
            if (!typed.isNull())
                typeText(typed); // replaces the prompt, which is selected
            pressKey(key);
        });
        locateRow(&list, column);
        return list.store().text(list.currentRow(), column);
    };
    list.setDataObject(u"dw_ware_stock_spmc_find"_s); // lists 矿泉水, 绿茶 and O'Neil…
    list.store().retrieve({u"%"_s});
    EXPECT_EQ(found(u"spmc"_s, u"茶"_s), u"绿茶");
    EXPECT_EQ(found(u"spmc"_s, u"茶"_s, Qt::Key_Tab), u"绿茶");
    EXPECT_EQ(found(u"spmc"_s, u"茶"_s, Qt::Key_Escape), u"O'Neil 100% <b>水</b>"); // the current row stays
    EXPECT_EQ(found(u"spmc"_s, {}), u"矿泉水"); // no name has the prompt in it: the first row
    list.store().sort(u"spmc D"_s);
    EXPECT_EQ(found(u"spmc"_s, u"o'neil"_s), u"O'Neil 100% <b>水</b>");

    list.setDataObject(u"dw_gysml_find"_s);
    list.store().retrieve({u"%"_s});
    EXPECT_EQ(found(u"khmc"_s, u"商店"_s), u"大华商店");

    sql(u"INSERT INTO ware_stock (bh, idbh, types, rq, spmc, jhsl, spjj, ysje) "
        "VALUES ('20', 1, '进货', '2024-03-02', '矿泉水', 1, 1, 1)"_s);
    list.setDataObject(u"dw_commod_cbjchoose"_s); // lists the purchases 20, 2 and 1
    list.store().retrieve({u"矿泉水"_s});
    list.store().sort(u"bh D"_s);
    EXPECT_EQ(found(u"bh"_s, u"2"_s), u"2"); // a number is found as a whole only
}
