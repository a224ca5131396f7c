#include "finance/uo_comctl_datetime.h"
#include "runtime/namebox.h"
#include "support/lists.h"
#include "temp/picklist.h"
#include "temp/w_sptm_query.h"
#include "trading/cashentry.h"
#include "trading/documenteditor.h"
#include "trading/documententry.h"
#include "trading/goods.h"
#include "trading/openingbalances.h"
#include "trading/w_ware_sales.h"
#include "trading/w_ware_stock_setvalue.h"

/** Situations that arise when goods documents are entered in a hurry, or by several operators at once. */
struct GoodsEntryTest : GoodsTest {
    static DataStore &rows(QWidget *window) { return control<DataWindow>(window, "dw_1")->store(); }

    /** Stores a document of one line through a window of class W, and returns its number. */
    template <class W> QString storedDocument(const QString &party, const GoodsLine &line)
    {
        QWidget *window = openWindow<W>();
        fill(window, party, {line}, line.price);
        press(window, "cb_3");
        return SQLCA.selectValue<QString>(u"SELECT MAX(bh) FROM bill_head"_s);
    }
};

TEST_F(GoodsEntryTest, WhatSomebodyElseHasChangedIsNotOverwritten)
{
    const QString bh = storedDocument<w_ware_stock>(u"甲"_s, {u"糖"_s, u"1"_s, u"2"_s});
    const QString stale = u"要保存的数据已被其他用户修改或删除，请重新打开后再试。"_s;
    for (const QString &change : {u"UPDATE ware_stock SET spmc = '白糖'"_s, u"UPDATE bill_head SET khmc = '乙'"_s,
                                  u"DELETE FROM bill_head"_s}) {
        QWidget *window = openWindowOn<w_ware_stock_modify>(bh);
        addLine(window, {u"盐"_s, u"1"_s, u"1"_s});
        sql(change);
        const QStringList before = books();
        takeTexts();
        press(window, "cb_3");
        EXPECT_EQ(takeTexts().last(), stale);
        EXPECT_TRUE(window->isVisible());
        EXPECT_EQ(books(), before);
        delete window;
    }
    EXPECT_EQ(openWindowOn<w_ware_stock_modify>(bh), nullptr); // the last change has deleted the document
    EXPECT_EQ(takeTexts(), QStringList(u"没有找到进货单 %1！"_s.arg(bh)));
    const QString sold = storedDocument<w_ware_sales>(u"甲"_s, {u"糖"_s, u"1"_s, u"2"_s});
    EXPECT_EQ(openWindowOn<w_ware_stock_modify>(sold), nullptr);

    QWidget *first = openWindow<w_ware_stock_setvalue>();
    addLine(first, {u"米"_s, u"3"_s, u"1"_s});
    sql(u"INSERT INTO ware_stock (bh, idbh, types, rq, spmc, jhsl, spjj, ysje) "
        "VALUES ('期初库存', 1, '期初库存', '2024-03-07', '面', 1, 1, 1)"_s);
    takeTexts();
    press(first, "cb_3");
    EXPECT_EQ(takeTexts().last(), stale);
}

TEST_F(GoodsEntryTest, MoneyThatNobodyChangesStays)
{
    const QString bh = storedDocument<w_ware_sales>(u"甲"_s, {u"糖"_s, u"1"_s, u"20"_s});
    auto *window = openWindowOn<w_ware_sales_modify>(bh);
    ASSERT_TRUE(QTest::qWaitForWindowActive(window));
    control<QLineEdit>(window, "sle_2")->setFocus();
    pressKey(Qt::Key_Return);
    EXPECT_EQ(QApplication::focusWidget()->objectName(), u"sle_1");
    pressKey(Qt::Key_Return);
    press(window, "cb_3");
    EXPECT_EQ(stored(u"printf('%g',ready_money)"_s, u"bill_head"_s), QStringList(u"20"_s));

    QWidget *rich = openWindow<w_ware_sales>();
    fill(rich, u"甲"_s, {{u"金"_s, u"1000000"_s, u"1000000"_s}}, u"0"_s);
    press(rich, "cb_3");
    EXPECT_EQ(takeTexts().last(), u"金额转换时必须小于1万亿!");
    EXPECT_EQ(stored(u"bh"_s, u"bill_head"_s), QStringList(bh));
}

TEST_F(GoodsEntryTest, NonsenseIsCorrectedOnlyByWhoWantsToStoreIt)
{
    auto *window = openWindow<w_ware_sales>();
    ASSERT_TRUE(QTest::qWaitForWindowActive(window));
    typeText(u"甲"_s);
    pressKey(Qt::Key_Return);
    typeText(u"糖"_s);
    pressKey(Qt::Key_Return);
    typeText(u"6901234567890"_s); // in the quantity: no number, and no barcode either, as its last digit is wrong
    const QString unsaved = u"正在编辑的单据尚未保存，是否保存?"_s;
    takeTexts();
    press(window, "cb_4");
    EXPECT_EQ(takeTexts(), QStringList({unsaved, u"“6901234567890”无法识别，请重新输入。"_s}));
    EXPECT_TRUE(window->isVisible());
    refused.insert(unsaved);
    press(window, "cb_4");
    EXPECT_EQ(takeTexts(), QStringList(unsaved));
    EXPECT_FALSE(window->isVisible());
}

TEST_F(GoodsEntryTest, TheFirstScanTakesTheLineThatNamingTheCustomerBegan)
{
    sql(u"INSERT INTO commod_sptm (sptm, spmc, spbh) VALUES ('6901', '糖', 'A1')"_s);
    auto *window = openWindow<w_ware_sales>();
    ASSERT_TRUE(QTest::qWaitForWindowActive(window));
    typeText(u"甲"_s);
    pressKey(Qt::Key_Return);
    EXPECT_EQ(rows(window).rowCount(), 1);
    const FoundProduct sugar{.spmc = u"糖"_s, .sptm = u"6901"_s}, unknown{.sptm = u"6999"_s};
    for (const FoundProduct &scanned : {sugar, unknown, sugar, unknown})
        window->takeScannedProduct(scanned);
    takeTexts();
    for (const QString &line : {u"第2行商品名称不能空缺!"_s, u"第4行商品名称不能空缺!"_s}) {
        press(window, "cb_3");
        EXPECT_EQ(takeTexts().last(), line);
        type(window, line[1].digitValue() - 1, u"spmc"_s, u"新货"_s);
    }
    EXPECT_EQ(shownRows(window, "dw_1", u"spmc sptm"_s),
              QStringList({u"糖 6901"_s, u"新货 6999"_s, u"糖 6901"_s, u"新货 6999"_s}));

    auto *list = control<DataWindow>(window, "dw_1");
    type(window, 1, u"spsj"_s, u""_s);
    list->setCurrent(0, u"mdmc"_s);
    press(window, "cb_3");
    EXPECT_EQ(list->currentRow(), 1);
    EXPECT_EQ(list->currentColumn(), u"spsj");
}

TEST_F(GoodsEntryTest, NothingIsAddedBehindANumberThatMakesNoSense)
{
    auto *window = openWindow<w_ware_sales>();
    ASSERT_TRUE(QTest::qWaitForWindowActive(window));
    fill(window, u"甲"_s, {{u"糖"_s, u"1"_s, u"2"_s}}, u"0"_s);
    control<DataWindow>(window, "dw_1")->setCurrent(0, u"xssl"_s);
    typeText(u"1..2"_s);
    for (Qt::Key letter : {Qt::Key_A, Qt::Key_T}) {
        QTest::keyClick(window, letter, Qt::AltModifier);
        EXPECT_EQ(takeTexts(), QStringList(u"“1..2”无法识别，请重新输入。"_s));
        EXPECT_EQ(rows(window).rowCount(), 1);
    }
}

TEST_F(GoodsEntryTest, ASpaceTooManyMakesNoOtherName)
{
    storedDocument<w_ware_stock>(u"甲"_s, {u"糖"_s, u"1"_s, u"2"_s});
    sql(u"INSERT INTO clientml (khmc, flag) VALUES ('乙 ', '供货商')"_s); // stored with a blank, which it keeps
    auto *window = openWindow<w_ware_stock>();
    ASSERT_TRUE(QTest::qWaitForWindowActive(window));
    typeText(u"乙 "_s);
    pressKey(Qt::Key_Return);
    EXPECT_EQ(control<QComboBox>(window, "ddlb_1")->currentText(), u"乙 ");
    control<QComboBox>(window, "ddlb_1")->setFocus(Qt::ShortcutFocusReason);
    for (const QString &name : {u"甲 "_s, u"糖 "_s}) {
        typeText(name);
        pressKey(Qt::Key_Return);
    }
    QTest::keyClick(window, Qt::Key_K, Qt::AltModifier);
    typeText(u"甲 "_s);
    QApplication::setActiveWindow(nullptr); // another program is in front
    window->close();                        // as from the taskbar; the offer to save is accepted
    EXPECT_EQ(stored(u"khmc spmc"_s, u"bill_head JOIN ware_stock USING (bh)"_s), QStringList({u"甲 糖"_s, u"甲 糖"_s}));
}

TEST_F(GoodsEntryTest, TheNextDocumentKnowsWhatTheLastOneBrought)
{
    refused.erase(u"是否继续录入新单据?"_s);
    auto *window = openWindow<w_ware_stock>();
    (void)rows(window).offeredRows(u"spmc"_s);
    fill(window, u"新伙伴"_s, {{u"新货"_s, u"1"_s, u"2"_s}}, u"2"_s);
    control<QLineEdit>(window, "sle_2")->setText(u"送货上门"_s);
    now = now.addDays(1);
    press(window, "cb_3");
    EXPECT_EQ(control<QLabel>(window, "st_4")->text(), u"单据编号： 20240308-0001"_s);
    EXPECT_EQ(control<uo_comctl_datetime>(window, "uo_1")->date(), now.date());
    EXPECT_EQ(control<QLineEdit>(window, "sle_2")->text(), u"送货上门");
    EXPECT_GE(control<NameBox>(window, "ddlb_1")->findText(u"新伙伴"_s), 0);
    EXPECT_EQ(rows(window).offeredRows(u"spmc"_s)->text(0, u"spmc"_s), u"新货");

    sql(u"DROP TABLE fph_register"_s); // no next number: the window closes, as it still shows the stored document
    fill(window, u"新伙伴"_s, {{u"新货"_s, u"1"_s, u"2"_s}}, u"2"_s);
    press(window, "cb_3");
    EXPECT_FALSE(window->isVisible());
    EXPECT_EQ(stored(u"bh"_s, u"bill_head"_s), QStringList({u"20240307-0001"_s, u"20240308-0001"_s}));
}

TEST_F(GoodsEntryTest, WhatWaitedOvernightIsOfTheDayOnWhichItIsSaved)
{
    QWidget *sale = openWindow<w_ware_sales>(), *purchase = openWindow<w_ware_stock>(),
            *income = openWindow<w_finance_income>();
    auto *chosen = control<uo_comctl_datetime>(purchase, "uo_1");
    chosen->setFocus();
    chosen->selectAll();
    QTest::keyClicks(chosen, u"20240301"_s);
    now = QDateTime(QDate(2024, 3, 8), QTime(8, 0));
    fill(sale, u"甲"_s, {{u"糖"_s, u"1"_s, u"2"_s}}, u"2"_s);
    fill(purchase, u"乙"_s, {{u"糖"_s, u"1"_s, u"1"_s}}, u"1"_s);
    fillCash(income, u"营业收入"_s, u"丙"_s, u"3"_s, u"3"_s);
    press(sale, "cb_3");
    press(purchase, "cb_3");
    press(income, "cb_1");
    EXPECT_EQ(stored(u"khmc rq"_s, u"bill_in_ex ORDER BY bh"_s),
              QStringList(
                  {u"甲 2024-03-08 08:00:00.000"_s, u"乙 2024-03-01 08:00:00.000"_s, u"丙 2024-03-08 08:00:00.000"_s}));
}

TEST_F(GoodsEntryTest, ADayHoldsForASeriesUntilTheNextDay)
{
    refused.erase(u"是否继续录入新单据?"_s);
    auto *window = openWindow<w_ware_sales>();
    auto *day = control<uo_comctl_datetime>(window, "uo_1");
    for (const auto &[typed, saved, stands] : std::initializer_list<std::tuple<QString, int, QString>>{
             {u"20240301"_s, 7, u"2024-03-01"_s},
             {{}, 7, u"2024-03-01"_s},
             {{}, 8, u"2024-03-08"_s},            // begun on the 7th
             {u"20240302"_s, 9, u"2024-03-02"_s}, // typed on the 8th
             {{}, 9, u"2024-03-09"_s},
             {u"20240303"_s, 9, u"2024-03-03"_s},
             {{}, 9, u"2024-03-03"_s},
         }) {
        if (!typed.isEmpty()) {
            day->selectAll();
            QTest::keyClicks(day, typed);
        }
        now.setDate({2024, 3, saved});
        fill(window, u"甲"_s, {{u"糖"_s, u"1"_s, u"2"_s}}, u"2"_s);
        press(window, "cb_3");
        EXPECT_EQ(stored(u"date(rq)"_s, u"bill_head ORDER BY bh DESC LIMIT 1"_s), QStringList(stands));
    }
}

TEST_F(GoodsEntryTest, WhatHasGoneSinceItWasTypedIsNamed)
{
    const auto isGone = [](const QString &name) { return u"“%1”已改名或删除，请重新选择。"_s.arg(name); };
    sql(u"INSERT INTO clientml (khmc, flag) VALUES ('甲店', '客户')"_s);
    sql(u"INSERT INTO commod (spmc) VALUES ('茶杯')"_s);
    auto *window = openWindow<w_ware_stock>();
    fill(window, u"甲店"_s, {{u"茶杯"_s, u"1"_s, u"2"_s}, {u"新货"_s, u"1"_s, u"2"_s}}, u"4"_s);
    press(window, "cb_1");
    type(window, 2, u"jhsl"_s, u"1"_s); // a copy of the line with 新货; that line is deleted next
    control<DataWindow>(window, "dw_1")->setCurrent(1);
    press(window, "cb_2");

    sql(u"UPDATE clientml SET khmc = '佳店', flag = '供货商'"_s);
    sql(u"UPDATE commod SET spmc = '瓷杯'"_s);
    const QStringList before = books();
    for (int i = 0; i < 2; ++i) { // refused until the operator names another party
        press(window, "cb_3");
        ASSERT_EQ(takeTexts().last(), isGone(u"甲店"_s));
    }
    control<NameBox>(window, "ddlb_1")->setCurrentText(u"佳店"_s);
    press(window, "cb_3");
    ASSERT_EQ(takeTexts().last(), isGone(u"茶杯"_s));
    EXPECT_EQ(books(), before);

    type(window, 0, u"spmc"_s, u"瓷杯"_s);
    press(window, "cb_3");
    EXPECT_FALSE(window->isVisible());
    EXPECT_EQ(stored(u"khmc"_s, u"clientml"_s), QStringList(u"佳店"_s));
    EXPECT_EQ(stored(u"spmc"_s, u"commod ORDER BY id"_s), QStringList({u"瓷杯"_s, u"新货"_s}));
}

TEST_F(GoodsEntryTest, AProductThatHasGoneIsANewOneWhenItIsTypedOnceMore)
{
    sql(u"INSERT INTO commod (spmc) VALUES ('茶杯')"_s);
    auto *window = openWindow<w_ware_stock>();
    fill(window, u"甲"_s, {{u"茶杯"_s, u"1"_s, u"2"_s}}, u"0"_s);
    sql(u"DELETE FROM commod"_s);
    press(window, "cb_3");
    EXPECT_EQ(takeTexts().last(), u"“茶杯”已改名或删除，请重新选择。");
    ASSERT_TRUE(bringToFront(window));
    control<DataWindow>(window, "dw_1")->setFocus();
    control<DataWindow>(window, "dw_1")->setCurrent(0, u"spmc"_s);
    typeText(u"茶杯"_s);
    press(window, "cb_3"); // typing the name is enough, without Enter
    EXPECT_EQ(stored(u"spmc"_s, u"commod"_s), QStringList(u"茶杯"_s));
}

TEST_F(GoodsEntryTest, APartyThatCameAndWentWhileTheDocumentWasOpenIsNamed)
{
    QWidget *sale = openWindow<w_ware_sales>(), *income = openWindow<w_finance_income>();
    for (const auto &[window, party, save] : {std::tuple(sale, "ddlb_1", "cb_3"), std::tuple(income, "khmc", "cb_1")}) {
        sql(u"INSERT INTO clientml (khmc, flag) VALUES ('甲店', '客户')"_s);
        ASSERT_TRUE(bringToFront(window));
        control<QComboBox>(window, party)->setFocus();
        typeText(u"甲店"_s);
        pressKey(Qt::Key_Return);
        window == sale ? addLine(window, {u"糖"_s, u"1"_s, u"2"_s})
                       : control<QLineEdit>(window, "ready_money")->setText(u"2"_s);
        sql(u"DELETE FROM clientml"_s);
        press(window, save);
        EXPECT_EQ(takeTexts().last(), u"“甲店”已改名或删除，请重新选择。");
    }
}

TEST_F(GoodsEntryTest, WhatWasDeletedStaysAwayWhenItsDocumentsChange)
{
    const QString sold = storedDocument<w_ware_sales>(u"甲"_s, {u"糖"_s, u"1"_s, u"2"_s});
    QWidget *income = openWindow<w_finance_income>();
    fillCash(income, u"营业收入"_s, u"乙"_s, u"3"_s, u"3"_s);
    press(income, "cb_1");
    sql(u"INSERT INTO cred_debt (bh, types, rq, khmc, ready_money) VALUES ('期初应收款', '期初应收款', ?, '丙', 5)"_s,
        now);
    sql(u"DELETE FROM clientml"_s);
    sql(u"DELETE FROM commod"_s);

    auto *sale = openWindowOn<w_ware_sales_modify>(sold);
    control<QLineEdit>(sale, "sle_2")->setText(u"送货上门"_s);
    control<QLineEdit>(sale, "sle_1")->setText(u"1"_s);
    type(sale, 0, u"xssl"_s, u"4"_s);
    press(sale, "cb_3");
    income = openWindowOn<w_finance_income>(SQLCA.selectValue<QString>(u"SELECT MAX(bh) FROM cash_bill"_s));
    control<QLineEdit>(income, "ready_money")->setText(u"1"_s);
    press(income, "cb_1");
    auto *opening = openWindow<w_report_cred_temp>();
    type(opening, 0, u"ready_money"_s, u"6"_s);
    press(opening, "cb_3");
    EXPECT_EQ(stored(u"khmc printf('%g',ready_money)"_s, u"cred_debt ORDER BY khmc"_s),
              QStringList({u"丙 6"_s, u"乙 2"_s, u"甲 7"_s}));
    EXPECT_EQ(stored(u"khmc"_s, u"clientml"_s), QStringList());
    EXPECT_EQ(stored(u"spmc"_s, u"commod"_s), QStringList());

    sale = openWindowOn<w_ware_sales_modify>(sold); // only a party that is new on the document is added to the list
    control<QComboBox>(sale, "ddlb_1")->setCurrentText(u"丁"_s);
    press(sale, "cb_3");
    EXPECT_EQ(stored(u"khmc"_s, u"clientml"_s), QStringList(u"丁"_s));
}

TEST_F(GoodsEntryTest, AProductKeepsItsOwnData)
{
    sql(u"INSERT INTO commod (spmc, spbh, ggxh, spys, spjj) VALUES ('茶', 'C1', '--', '--', 1), ('茶', 'C2', '--', "
        u"'--', 1), "
        "('糖', 'T1', '1kg', '白', 3)"_s);
    QWidget *window = openWindow<w_ware_stock>();
    fill(window, u"甲"_s, {{u"糖"_s, u"1"_s, u"2"_s}}, u"0"_s);
    type(window, 0, u"ggxh"_s, u"500g"_s);
    for (const QString &name : {u"新货"_s, u"新货物"_s}) // drops the data of 糖, and keeps what was typed
        type(window, 0, u"spmc"_s, name);
    press(window, "cb_1");
    type(window, 1, u"spmc"_s, u"另一新货"_s); // nothing stays of the line that was copied
    EXPECT_EQ(shownRows(window, "dw_1", u"spbh ggxh ggdw spys spjj"_s),
              QStringList({u"-- 500g 个 -- 2.00"_s, u"-- -- 个 -- 0.00"_s}));
    press(window, "cb_2");
    addLine(window, {u"茶"_s, u"1"_s, u"9"_s});
    type(window, 1, u"spbh"_s, u"C2"_s);
    type(window, 1, u"spjj"_s, u"9"_s);
    press(window, "cb_3");
    EXPECT_EQ(stored(u"spmc spbh ggxh spys printf('%g',spjj)"_s, u"commod ORDER BY id"_s),
              QStringList({u"茶 C1 -- -- 1"_s, u"茶 C2 -- -- 9"_s, u"糖 T1 1kg 白 3"_s, u"新货物 -- 500g -- 2"_s}));

    window = openWindowOn<w_ware_stock_modify>(u"20240307-0001"_s);
    type(window, 0, u"spmc"_s, u"另一新货"_s);
    EXPECT_EQ(shownRows(window, "dw_1", u"ggxh spjj"_s).first(), u"-- 2.00"); // the stored price stays
}

TEST_F(GoodsEntryTest, ProductsThatShareANameHaveTheirOwnPrices)
{
    sql(u"INSERT INTO commod (spmc, spbh, spsj1) VALUES ('杯', 'C1', 6), ('杯', 'C2', 9)"_s);
    sql(u"INSERT INTO commod_sptm (sptm, spmc, spbh) VALUES ('6901', '杯', 'C1'), ('6902', '杯', 'C2')"_s);
    const auto scan = [](const QString &price) {
        auto *window = openWindow<w_ware_sales>();
        control<QComboBox>(window, "ddlb_1")->setCurrentText(u"甲"_s);
        whenShown<w_sptm_query>([](w_sptm_query *scanner) {
            EXPECT_TRUE(QTest::qWaitForWindowActive(scanner));
            for (const QString &sptm : {u"6901"_s, u"6902"_s}) {
                typeText(sptm);
                pressKey(Qt::Key_Return);
            }
            scanner->close();
        });
        press(window, "cb_5");
        EXPECT_EQ(shownRows(window, "dw_1", u"spbh spsj"_s), QStringList({u"C1 6.00"_s, u"C2 "_s + price}));
        return window;
    };
    auto *window = scan(u"9.00"_s);
    window->takeProduct({.spmc = u"杯"_s, .spbh = u"C2"_s});
    EXPECT_EQ(shownRows(window, "dw_1", u"sptm"_s), QStringList({u"6901"_s, u"6902"_s}));
    type(window, 1, u"spsj"_s, u"8"_s);
    press(window, "cb_3");
    scan(u"8.00"_s);
}

TEST_F(GoodsEntryTest, ANameThatIsSharedOffersItsProductsWheneverItIsTyped)
{
    sql(u"INSERT INTO commod (spmc, spbh) VALUES ('杯', 'C1'), ('杯', 'C2')"_s);
    for (Window *(*open)() : {openEntry<w_ware_sales>, openEntry<w_ware_stock>}) {
        Window *window = open();
        const auto enter = [window](const QString &name, int down) {
            if (!name.isEmpty()) {
                typeText(name);
                whenShown<w_ware_stock_spmc_find>([down](QWidget *products) {
                    for (int i = 0; i < down; ++i)
                        QTest::keyClick(products, Qt::Key_Down);
                    QTest::keyClick(products, Qt::Key_Return);
                });
            }
            pressKey(Qt::Key_Return);
            EXPECT_TRUE(bringToFront(window));
            EXPECT_NE(control<DataWindow>(window, "dw_1")->currentColumn(), u"spmc");
            return shownRows(window, "dw_1", u"spbh"_s).join(u' ');
        };
        ASSERT_TRUE(QTest::qWaitForWindowActive(window));
        typeText(u"甲"_s);
        pressKey(Qt::Key_Return);
        EXPECT_EQ(enter(u"杯"_s, 0), u"C1");
        pressKey(Qt::Key_Tab);             // adds a copy of the line
        EXPECT_EQ(enter({}, 0), u"C1 C1"); // Enter alone keeps the product and asks nothing
        control<DataWindow>(window, "dw_1")->setCurrent(1, u"spmc"_s);
        EXPECT_EQ(enter(u"杯"_s, 1), u"C1 C2");
        control<DataWindow>(window, "dw_1")->setCurrent(1, u"spmc"_s);
        EXPECT_EQ(enter(u"杯"_s, 0), u"C1 C2"); // the pop-up opens at the line's own product, C2
    }
}

TEST_F(GoodsEntryTest, EnterOnAProductBringsThePriceOfTheCustomerNamedSince)
{
    storedDocument<w_ware_sales>(u"甲"_s, {u"糖"_s, u"1"_s, u"9"_s});
    storedDocument<w_ware_sales>(u"乙"_s, {u"糖"_s, u"1"_s, u"7"_s});
    storedDocument<w_ware_sales>(u"乙"_s, {u"糖"_s, u"1"_s, u"0"_s}); // a gift sets no price
    const QString late = storedDocument<w_ware_sales>(u"乙"_s, {u"糖"_s, u"1"_s, u"5"_s});
    sql(u"UPDATE ware_sales SET rq = '2024-03-01 09:00:00.000' WHERE bh = ?"_s, late); // nor does an older sale
    QWidget *window = openWindow<w_ware_sales>();
    const auto priceFor = [&](const QString &party) {
        control<QComboBox>(window, "ddlb_1")->setCurrentText(party);
        auto *list = control<DataWindow>(window, "dw_1");
        list->setCurrent(0, u"spmc"_s);
        emit list->enterPressed(0, u"spmc"_s);
        return shownRows(window, "dw_1", u"spsj xscb"_s).first();
    };
    fill(window, u"甲"_s, {}, u"0"_s);
    press(window, "cb_1");
    type(window, 0, u"spmc"_s, u"糖"_s);
    type(window, 0, u"xscb"_s, u"3"_s);
    EXPECT_EQ(priceFor(u"甲"_s), u"9.00 3.00");
    EXPECT_EQ(priceFor(u"乙"_s), u"7.00 3.00");
    EXPECT_EQ(priceFor(u"丙"_s), u"0.00 3.00"); // 丙 has never bought it
    type(window, 0, u"spsj"_s, u"8"_s);
    EXPECT_EQ(priceFor(u"甲"_s), u"8.00 3.00"); // a typed price stays, whoever the customer is

    press(window, "cb_3");
    window = openWindowOn<w_ware_sales_modify>(SQLCA.selectValue<QString>(u"SELECT MAX(bh) FROM bill_head"_s));
    EXPECT_EQ(priceFor(u"乙"_s), u"8.00 3.00");
}

TEST_F(GoodsEntryTest, ALineThatNobodyHasWrittenIntoIsNothing)
{
    for (Window *(*open)() : {openEntry<w_ware_sales>, openEntry<w_ware_sales_reback>, openEntry<w_ware_stock>}) {
        Window *window = open();
        ASSERT_TRUE(QTest::qWaitForWindowActive(window));
        typeText(u"甲"_s);
        pressKey(Qt::Key_Return); // begins the first line
        press(window, "cb_1");
        EXPECT_EQ(rows(window).rowCount(), 1);
        takeTexts();
        press(window, "cb_3");
        EXPECT_THAT(takeTexts().last(),
                    testing::Truly([](const QString &text) { return text.startsWith(u"请添加"_s); }));
        press(window, "cb_1");
        EXPECT_TRUE(window->close());
        EXPECT_EQ(takeTexts(), QStringList());
    }
    refused.erase(u"是否继续录入新单据?"_s);
    auto *window = openWindow<w_ware_sales_reback>();
    fill(window, u"甲"_s, {{u"糖"_s, u"1"_s, u"2"_s}}, u"2"_s);
    press(window, "cb_1");
    press(window, "cb_3");
    EXPECT_EQ(stored(u"spmc"_s, u"ware_sales"_s), QStringList(u"糖"_s));
    ASSERT_TRUE(bringToFront(window));
    pressKey(Qt::Key_Return); // confirms the last customer for the next document, and begins its first line
    EXPECT_EQ(rows(window).rowCount(), 1);
    takeTexts();
    EXPECT_TRUE(window->close());
    EXPECT_EQ(takeTexts(), QStringList());

    auto *stock = openWindow<w_ware_stock_setvalue>();
    press(stock, "cb_1");
    control<uo_comctl_datetime>(stock, "uo_1")->setDate({2024, 1, 1});
    EXPECT_TRUE(stock->close());
    EXPECT_EQ(takeTexts(), QStringList());
}

TEST_F(GoodsEntryTest, ABarcodeInPlaceOfANameStandsForItsProduct)
{
    sql(u"INSERT INTO commod (spmc, spbh, splb, spjj, spsj1) VALUES ('杯', 'C1', '瓷', 2, 6), ('杯', 'C2', '瓷', 3, 9)"_s);
    sql(u"INSERT INTO commod_sptm (sptm, spmc, spbh) VALUES ('6901', '杯', 'C1'), ('6902', '杯', 'C2')"_s);
    const auto scan = [](Window *window) {
        EXPECT_TRUE(QTest::qWaitForWindowActive(window));
        typeText(u"甲"_s);
        pressKey(Qt::Key_Return);
        typeText(u"6902"_s);
        pressKey(Qt::Key_Return);
        EXPECT_EQ(control<DataWindow>(window, "dw_1")->currentColumn(), rows(window).definition().columns[4].name);
        return window;
    };
    EXPECT_EQ(shownRows(scan(openWindow<w_ware_sales>()), "dw_1", u"spmc spbh sptm spsj"_s),
              QStringList(u"杯 C2 6902 9.00"_s));
    Window *purchase = scan(openWindow<w_ware_stock>());
    EXPECT_EQ(shownRows(purchase, "dw_1", u"spmc spbh sptm spjj"_s), QStringList(u"杯 C2 6902 3.00"_s));

    type(purchase, 0, u"sptm"_s, u"6903"_s); // a second barcode of the same product
    press(purchase, "cb_3");
    EXPECT_EQ(stored(u"spmc spbh splb"_s, u"commod_sptm WHERE sptm = '6903'"_s), QStringList(u"杯 C2 瓷"_s));
}

TEST_F(GoodsEntryTest, AScanReplacesNeitherAProductNorAParty)
{
    sql(u"INSERT INTO commod_sptm (sptm, spmc) VALUES ('6901', '杯'), ('6902', '壶'), "
        "('69012345', '碗'), ('6901234567892', '盘'), ('34567892', '盖')"_s);
    refused.erase(u"是否继续录入新单据?"_s);
    const auto scan = [](const QString &sptm) {
        typeText(sptm);
        pressKey(Qt::Key_Return);
    };
    for (Window *(*open)() : {openEntry<w_ware_sales>, openEntry<w_ware_sales_reback>, openEntry<w_ware_stock>,
                              openEntry<w_ware_stock_reback>}) {
        Window *window = open();
        ASSERT_TRUE(QTest::qWaitForWindowActive(window));
        takeTexts();
        scan(u"6901"_s);
        EXPECT_TRUE(takeTexts().value(0).contains(u"先选择"_s));
        typeText(u"甲"_s);
        pressKey(Qt::Key_Return);
        const auto lines = [window] { return shownRows(window, "dw_1", u"spmc"_s).join(u' '); };
        scan(u"6901"_s);
        for (const QString &product : {u"6902"_s, u"新货"_s, u"6901"_s}) {
            control<DataWindow>(window, "dw_1")->setCurrent(1, u"spmc"_s);
            scan(product);
        }
        EXPECT_EQ(lines(), u"杯 新货 杯");
        press(window, "cb_1");
        scan(u"6902"_s); // a line that was just added waits for its product, even if it is a copy
        EXPECT_EQ(lines(), u"杯 新货 杯 壶");

        press(window, "cb_3");
        ASSERT_TRUE(bringToFront(window));
        scan(u"6902"_s);
        EXPECT_EQ(control<QComboBox>(window, "ddlb_1")->currentText(), u"甲");
        EXPECT_EQ(lines(), u"壶");
        const QString quantity = rows(window).definition().columns[4].name;
        scan(u"269012345"_s);      // 2 is the quantity of 壶, and the barcode that of 碗
        scan(u"36901234567892"_s); // 3 is the quantity of 碗, and the barcode that of 盘
        EXPECT_EQ(lines(), u"壶 碗 盘");
        EXPECT_EQ(rows(window).number(0, quantity)->abs(), Decimal(2));
        EXPECT_EQ(rows(window).number(1, quantity)->abs(), Decimal(3));
        const std::pair<Qt::Key, const char *> fields[]{{Qt::Key_R, "sle_1"}, {Qt::Key_B, "sle_2"}};
        for (const auto &[letter, name] : fields)
            for (const QString &typed : {u""_s, u"12"_s}) {
                QTest::keyClick(window, letter, Qt::AltModifier);
                const QString before = control<QLineEdit>(window, name)->text();
                scan(typed + u"6901234567892"_s);
                EXPECT_EQ(control<QLineEdit>(window, name)->text(), typed.isEmpty() ? before : typed);
            }
        EXPECT_EQ(lines(), u"壶 碗 盘 盘 盘 盘 盘");
    }
}

TEST_F(GoodsEntryTest, ANumberStaysBeforeABarcode)
{
    sql(u"INSERT INTO commod_sptm (sptm, spmc) VALUES ('036000291452', '茶')"_s);
    for (const QString &sptm : {u"6909999999996"_s, u"036000291452"_s}) { // an unknown barcode, then a known one
        deleteWindows();
        auto *window = openWindow<w_ware_sales>();
        fill(window, u"甲"_s, {{u"糖"_s, u"1"_s, u"2"_s}}, u"0"_s);
        ASSERT_TRUE(bringToFront(window));
        auto *list = control<DataWindow>(window, "dw_1");
        for (const auto &[column, typed] : {std::pair(u"xssl"_s, u"25"_s), std::pair(u"spsj"_s, u"2.5"_s)}) {
            list->setFocus();
            list->setCurrent(0, column);
            typeText(typed + sptm);
            pressKey(Qt::Key_Return);
        }
        const QString line = (sptm.startsWith(u'0') ? u"茶 1 0.00 "_s : u" 1 0.00 "_s) + sptm;
        EXPECT_EQ(shownRows(window, "dw_1", u"spmc xssl spsj sptm"_s), QStringList({u"糖 25 2.50 --"_s, line, line}));
        // Refused: a text that may be 2 or 20 before a barcode; a carton's own code; a label without a check digit.
        for (const QString &typed : {u"20612345678907"_s, u"24901234567898"_s, u"2412241210009"_s}) {
            list->setCurrent(0, u"xssl"_s);
            typeText(typed);
            pressKey(Qt::Key_Return);
            QTest::keyClick(keyboard(), Qt::Key_A, Qt::AltModifier); // a new line is refused for the same reason
            EXPECT_EQ(takeTexts(), QStringList(2, u"“%1”无法识别，请重新输入。"_s.arg(typed)));
            scanText(u"036000291452"_s); // the next scan is taken all the same, and the old quantity comes back
            EXPECT_EQ(takeTexts(), QStringList());
            EXPECT_EQ(shownRows(window, "dw_1", u"spmc xssl"_s).first(), u"糖 25");
        }
        for (const auto &[typed, barcode] :
             {std::pair(u"20"_s, u"612345678907"_s), std::pair(u""_s, u"6909999999996"_s)}) {
            list->setCurrent(0, u"xssl"_s);
            typeText(typed + barcode);
            QTest::keyClick(keyboard(), Qt::Key_A, Qt::AltModifier);
            EXPECT_EQ(takeTexts(), QStringList(u"“%1”无法识别，请重新输入。"_s.arg(typed + barcode)));
            scanText(barcode); // scanned again, it can be told from the quantity, which stays
            EXPECT_EQ(shownRows(window, "dw_1", u"spmc xssl"_s).first(), u"糖 20");
        }
    }
}

TEST_F(GoodsEntryTest, AQuantityNamesNoProduct)
{
    sql(u"INSERT INTO commod_sptm (sptm, spmc) VALUES ('036000291452', '茶')"_s);
    auto *window = openWindow<w_ware_sales>();
    fill(window, u"甲"_s, {{u"糖"_s, u"1"_s, u"2"_s}}, u"0"_s);
    ASSERT_TRUE(bringToFront(window));
    control<DataWindow>(window, "dw_1")->setFocus();
    scanText(u"6909999999996"_s); // unknown: its line waits for a name, but the operator types the next quantity
    typeText(u"2"_s);
    scanText(u"036000291452"_s);
    EXPECT_EQ(shownRows(window, "dw_1", u"spmc sptm"_s),
              QStringList({u"糖 --"_s, u" 6909999999996"_s, u"茶 036000291452"_s}));

    sql(u"INSERT INTO commod (spmc) VALUES ('502')"_s);
    auto *purchase = openWindow<w_ware_stock>(); // it offers the product 502, which is no quantity
    fill(purchase, u"甲"_s, {}, u"0"_s);
    ASSERT_TRUE(bringToFront(purchase));
    press(purchase, "cb_1");
    typeText(u"502"_s);
    scanText(u"036000291452"_s);
    EXPECT_EQ(shownRows(purchase, "dw_1", u"spmc"_s), QStringList({u"502"_s, u"茶"_s}));
}

TEST_F(GoodsEntryTest, AScanLeavesTheNameInPlaceOfAnErasedWord)
{
    auto *window = openWindow<w_ware_sales>();
    fill(window, u"甲"_s, {{u"糖"_s, u"1"_s, u"2"_s}}, u"0"_s);
    ASSERT_TRUE(bringToFront(window));
    control<DataWindow>(window, "dw_1")->setFocus();
    control<DataWindow>(window, "dw_1")->setCurrent(0, u"spmc"_s);
    composeText(u"hong"_s, u"红"_s);
    pressKey(Qt::Key_Backspace);
    scanText(u"6909999999996"_s);
    EXPECT_EQ(shownRows(window, "dw_1", u"spmc sptm"_s), QStringList({u"糖 --"_s, u" 6909999999996"_s}));
}

TEST_F(GoodsEntryTest, AScanOverHalfANameLeavesWhatWasTyped)
{
    auto *window = openWindow<w_ware_sales>();
    fill(window, u"甲"_s, {{u"糖"_s, u"1"_s, u"2"_s}}, u"0"_s);
    ASSERT_TRUE(bringToFront(window));
    control<DataWindow>(window, "dw_1")->setFocus();
    control<DataWindow>(window, "dw_1")->setCurrent(0, u"spmc"_s);
    typeText(u"红茶"_s);
    QTest::keyClick(keyboard(), Qt::Key_Left, Qt::ShiftModifier);
    scanText(u"6909999999996"_s);
    EXPECT_EQ(shownRows(window, "dw_1", u"spmc"_s).first(), u"红茶");
}

TEST_F(GoodsEntryTest, ABarcodeMayBeginWithANought)
{
    sql(u"INSERT INTO clientml (khmc, flag) VALUES ('甲', '客户')"_s);
    auto *window = openWindow<w_ware_stock>();
    fill(window, u"甲"_s, {{u"糖"_s, u"5"_s, u"2"_s}}, u"0"_s);
    ASSERT_TRUE(bringToFront(window));
    for (const QString &column : {u"jhsl"_s, u"spjj"_s, u"ggxh"_s}) {
        control<DataWindow>(window, "dw_1")->setFocus();
        control<DataWindow>(window, "dw_1")->setCurrent(0, column);
        scanText(u"0036000291452"_s);
    }
    control<QComboBox>(window, "ddlb_1")->setFocus(Qt::ShortcutFocusReason);
    scanText(u"0036000291452"_s);
    EXPECT_EQ(control<QComboBox>(window, "ddlb_1")->currentText(), u"甲");
    EXPECT_EQ(shownRows(window, "dw_1", u"spmc jhsl spjj ggxh"_s).first(), u"糖 5 2.00 --");
    EXPECT_EQ(shownRows(window, "dw_1", u"sptm"_s).mid(1), QStringList(4, u"0036000291452"_s));

    // Some scanners put a 0 before a 12-digit barcode, and the barcode of a carton is that of its goods after a 0.
    sql(u"INSERT INTO commod_sptm (sptm, spmc) VALUES ('036000291452', '茶')"_s);
    sql(u"INSERT INTO commod_sptm (sptm, spmc) VALUES ('6901234567892', '茶')"_s);
    for (const QString &sptm : {u"06901234567892"_s, u"0036000291452"_s}) {
        control<DataWindow>(window, "dw_1")->setCurrent(0, u"jhsl"_s);
        scanText(sptm);
    }
    EXPECT_EQ(shownRows(window, "dw_1", u"spmc jhsl"_s).first(), u"糖 5");
    EXPECT_EQ(shownRows(window, "dw_1", u"spmc"_s).last(), u"茶");

    control<QComboBox>(window, "ddlb_1")->setFocus(Qt::ShortcutFocusReason);
    scanText(u"13800138000036000291452"_s); // a customer whose name is a telephone number, then a barcode
    EXPECT_EQ(control<QComboBox>(window, "ddlb_1")->currentText(), u"13800138000");
}

TEST_F(GoodsEntryTest, WhatLooksLikeABarcodeMayBeSomethingElse)
{
    sql(u"INSERT INTO commod_sptm (sptm, spmc) VALUES ('1001', '杯'), ('69012341', '壶'), ('KFR-35GW', '空调')"_s);
    sql(u"INSERT INTO clientml (khmc, flag) VALUES ('甲', '客户'), ('乙店', '客户'), ('1001', '客户')"_s);
    sql(u"INSERT INTO stock_mdmc VALUES ('1001')"_s);
    auto *window = openWindow<w_ware_sales>();
    ASSERT_TRUE(QTest::qWaitForWindowActive(window));
    fill(window, u"甲"_s, {{u"糖"_s, u"1"_s, u"2"_s}}, u"0"_s);
    const auto enter = [](const QString &text) {
        typeText(text);
        pressKey(Qt::Key_Return);
    };
    // In the remark: the number of a page, that of a parcel, and a remote control for an air conditioner.
    for (const QString &text : {u"1001"_s, u"6900000000090"_s, u"配KFR-35GW"_s}) {
        QTest::keyClick(window, Qt::Key_B, Qt::AltModifier);
        enter(text);
        EXPECT_EQ(control<QLineEdit>(window, "sle_2")->text(), text);
    }
    for (const auto &[column, text] : {std::pair(u"spdemo"_s, u"6900000000090"_s), // the number of a parcel
                                       {u"spbh"_s, u"6900000000090"_s},            // the product's own number
                                       {u"sptm"_s, u"6900000000090"_s},            // its own barcode
                                       {u"ggxh"_s, u"1001"_s},                     // a size
                                       {u"mdmc"_s, u"1001"_s}}) {                  // a store room
        control<DataWindow>(window, "dw_1")->setFocus();
        control<DataWindow>(window, "dw_1")->setCurrent(0, column);
        enter(text);
        EXPECT_EQ(shownRows(window, "dw_1", column), QStringList(text));
    }
    control<QPushButton>(window, "cb_3")->setFocus();
    pressKey(Qt::Key_Escape); // with a button in focus, only a character begins a new line
    pressKey(Qt::Key_Backspace);
    EXPECT_EQ(shownRows(window, "dw_1", u"spmc ggxh"_s), QStringList(u"糖 1001"_s));

    QTest::keyClick(window, Qt::Key_K, Qt::AltModifier);
    enter(u"1001"_s); // the name of a customer, too
    EXPECT_EQ(control<QComboBox>(window, "ddlb_1")->currentText(), u"1001");
    QTest::keyClick(window, Qt::Key_K, Qt::AltModifier);
    typeText(u"乙"_s);
    ASSERT_TRUE(bringToFront(openWindow<w_ware_stock>()));
    ASSERT_TRUE(bringToFront(window));
    enter(u"69012341"_s);
    EXPECT_EQ(control<QComboBox>(window, "ddlb_1")->currentText(), u"乙");

    sql(u"INSERT INTO commod_sptm (sptm, spmc) VALUES ('20240301', '杯'), ('69001231', '杯')"_s);
    for (const QString &typed : {u"20240301"_s, u"69001231"_s}) { // the first is a day, though also a barcode
        QTest::keyClick(window, Qt::Key_Q, Qt::AltModifier);
        enter(typed);
        EXPECT_EQ(control<QLineEdit>(window, "uo_1")->text(), u"2024/03/01");
    }
    auto *party = control<QComboBox>(window, "ddlb_1");
    party->setCurrentText(u"华联 分店"_s);
    party->setFocus();
    party->lineEdit()->setSelection(3, 2); // as a double click does
    scanText(u"69001231"_s);
    EXPECT_EQ(party->currentText(), u"华联 分店");
    auto *day = control<QLineEdit>(window, "uo_1");
    QTest::keyClick(window, Qt::Key_Q, Qt::AltModifier);
    pressKey(Qt::Key_Up); // to the 2nd, as if it had been picked from the calendar
    for (int clicked : {0, 8}) {
        day->setFocus();
        day->setSelection(clicked, 10);
        scanText(u"69001231"_s);
        EXPECT_EQ(day->text(), u"2024/03/02");
    }
    EXPECT_EQ(shownRows(window, "dw_1", u"spmc"_s),
              QStringList({u"糖"_s, u"壶"_s, u"杯"_s, u"杯"_s, u"杯"_s, u"杯"_s}));
}

TEST_F(GoodsEntryTest, ANameMayEndInABarcode)
{
    sql(u"INSERT INTO commod (spmc) VALUES ('空调KFR-35GW'), ('螺丝20240001'), ('502')"_s);
    sql(u"INSERT INTO commod_sptm (sptm, spmc) VALUES ('KFR-35GW', '空调KFR-35GW'), ('20240001', '螺丝20240001'), "
        "('502', '胶水')"_s);
    auto *window = openWindow<w_ware_sales>();
    fill(window, u"甲"_s, {}, u"0"_s);
    ASSERT_TRUE(bringToFront(window));
    for (const QString &typed : {u"空调KFR-35GW"_s, u"螺丝20240001"_s, u"502"_s}) {
        press(window, "cb_1");
        typeText(typed);
        pressKey(Qt::Key_Return);
    }
    EXPECT_EQ(shownRows(window, "dw_1", u"spmc"_s), QStringList({u"空调KFR-35GW"_s, u"螺丝20240001"_s, u"502"_s}));
}

TEST_F(GoodsEntryTest, F4OffersThePricesOfALine)
{
    sql(u"INSERT INTO commod (spmc, spsj1, spsj2) VALUES ('糖', 6, 5)"_s);
    auto *window = openWindow<w_ware_sales>();
    ASSERT_TRUE(QTest::qWaitForWindowActive(window));
    fill(window, u"甲"_s, {{u"糖"_s, u"3"_s, u"0"_s}}, u"0"_s);
    control<DataWindow>(window, "dw_1")->setCurrent(0, u"spsj"_s);
    control<DataWindow>(window, "dw_1")->setFocus();
    whenShown<w_commod_lsjchoose>([](QWidget *prices) { QTest::keyClick(prices, Qt::Key_Return); });
    pressKey(Qt::Key_F4);
    EXPECT_EQ(shownRows(window, "dw_1", u"spsj xsje"_s), QStringList(u"6.00 18.00"_s));
}

TEST_F(GoodsEntryTest, ARemarkBelongsToItsSale)
{
    sql(u"INSERT INTO clientml (khmc, flag) VALUES ('甲店', '客户')"_s);
    auto *window = openWindow<w_ware_sales>();
    ASSERT_TRUE(QTest::qWaitForWindowActive(window));
    auto *remark = control<QLineEdit>(window, "sle_2");
    const auto name = [&](const QString &party) {
        control<QComboBox>(window, "ddlb_1")->setFocus(Qt::ShortcutFocusReason);
        typeText(party);
        pressKey(Qt::Key_Return);
    };
    name(u"甲店"_s);
    EXPECT_EQ(remark->text(), u"前期应收款累计金额：0");
    sql(u"INSERT INTO cred_debt (bh, types, khmc, ready_money) VALUES ('1', '销售', '甲店', 5)"_s);
    control<QComboBox>(window, "ddlb_1")->setFocus(); // Enter on the same customer reads his debt again
    pressKey(Qt::Key_Return);
    EXPECT_EQ(remark->text(), u"前期应收款累计金额：5");
    // The debt of 5 with the number of a parcel right behind it; a remark that says nothing of a debt.
    for (const QString &text : {u"前期应收款累计金额：56900000000090"_s, u"送货上门"_s}) {
        remark->setText(text);
        remark->setModified(true);
        whenShown<w_gysml_find>([](QWidget *customers) { QTest::keyClick(customers, Qt::Key_Return); });
        name(u"店"_s); // finds the same customer
        ASSERT_TRUE(bringToFront(window));
        EXPECT_EQ(remark->text(), text);
    }
    remark->setText(u"前期应收款累计金额：50 送货上门"_s); // he owes 5: the operator has typed a 0 too many
    remark->setModified(true);
    name(u"乙"_s); // another customer: the remark stays, with his debt
    EXPECT_EQ(remark->text(), u"前期应收款累计金额：0 送货上门");

    refused.erase(u"是否继续录入新单据?"_s);
    addLine(window, {u"糖"_s, u"1"_s, u"2"_s});
    press(window, "cb_3");
    EXPECT_EQ(remark->text(), u"前期应收款累计金额：2");
}

TEST_F(GoodsEntryTest, ASaleTellsADebtAsItIsByNow)
{
    sql(u"INSERT INTO clientml (khmc, flag) VALUES ('甲店', '客户')"_s);
    const auto owes = [](int owed) {
        sql(u"DELETE FROM cred_debt"_s);
        sql(u"INSERT INTO cred_debt (bh, types, khmc, ready_money) VALUES ('1', '销售', '甲店', ?)"_s, owed);
    };
    owes(500);
    QWidget *window = openWindow<w_ware_sales>();
    auto *remark = control<QLineEdit>(window, "sle_2");
    ASSERT_TRUE(bringToFront(window));
    typeText(u"甲店"_s);
    pressKey(Qt::Key_Return);
    remark->setFocus();
    remark->end(false);
    typeText(u" 送货上门"_s);
    sql(u"INSERT INTO commod_sptm (sptm, spmc) VALUES ('6901234567892', '糖')"_s);
    control<DataWindow>(window, "dw_1")->setFocus();
    QTest::keyClick(window, Qt::Key_B, Qt::AltModifier);
    scanText(u"6901234567892"_s); // the scan leaves the remark as it is
    owes(30);                     // the customer has paid at another desk
    comeBack(window);
    EXPECT_EQ(remark->text(), u"前期应收款累计金额：30 送货上门");

    addLine(window, {u"糖"_s, u"1"_s, u"2"_s});
    owes(0);
    press(window, "cb_3");
    EXPECT_EQ(stored(u"demo"_s, u"bill_head"_s), QStringList(u"前期应收款累计金额：0 送货上门"_s));

    // When the sale turns out to be another customer's, the bill no longer tells what the first one owed.
    const QString bh = SQLCA.selectValue<QString>(u"SELECT bh FROM bill_head"_s);
    for (const auto &[customer, demo] :
         {std::pair(u"甲店"_s, u"前期应收款累计金额：0 送货上门！"_s), std::pair(u"乙店"_s, u"送货上门！！"_s)}) {
        window = openWindowOn<w_ware_sales_modify>(bh);
        remark = control<QLineEdit>(window, "sle_2");
        remark->setText(remark->text() + u'！');
        refused.insert(u"是否确认保存单据?"_s);
        for (const QString &party : {u"丙店"_s, customer}) { // the operator notices the first one in time
            control<QComboBox>(window, "ddlb_1")->setCurrentText(party);
            press(window, "cb_3");
            refused.erase(u"是否确认保存单据?"_s);
        }
        EXPECT_EQ(stored(u"khmc demo"_s, u"bill_head"_s), QStringList(customer + u' ' + demo));
    }

    window = openWindow<w_ware_sales>();
    ASSERT_TRUE(bringToFront(window));
    typeText(u"甲店"_s);
    pressKey(Qt::Key_Return);
    remark = control<QLineEdit>(window, "sle_2");
    remark->setFocus();
    remark->selectAll();
    pressKey(Qt::Key_Delete); // the bill is to say nothing of the debt
    addLine(window, {u"糖"_s, u"1"_s, u"2"_s});
    owes(7);
    press(window, "cb_3");
    EXPECT_EQ(stored(u"demo"_s, u"bill_head ORDER BY bh DESC LIMIT 1"_s), QStringList(QString()));
}

TEST_F(GoodsEntryTest, TheCatalogueKeepsWhatWasCorrectedThereMeanwhile)
{
    sql(u"INSERT INTO commod (spmc, spbh, ggxh, spys, spjj) VALUES ('糖', 'T1', '--', '--', 3)"_s);
    for (Window *(*open)() : {openEntry<w_ware_sales>, openEntry<w_ware_sales_reback>, openEntry<w_ware_stock>,
                              openEntry<w_ware_stock_reback>}) {
        Window *window = open();
        fill(window, u"甲"_s, {{u"糖"_s, u"1"_s, u"3"_s}, {u"盐"_s, u"1"_s, u"3"_s}}, u"0"_s);
        type(window, 0, u"spys"_s, u"白"_s); // typed for this product, so the catalogue takes it
        sql(u"UPDATE commod SET spbh = 'T2', ggxh = '1kg'"_s);
        sql(u"INSERT INTO commod (spmc, spbh, ggxh, spys) VALUES ('盐', 'Y1', '500g', '--')"_s);
        press(window, "cb_3");
        EXPECT_EQ(stored(u"spbh ggxh spys"_s, u"commod"_s), QStringList({u"T2 1kg 白"_s, u"Y1 500g --"_s}));
        sql(u"UPDATE commod SET spbh = 'T1', ggxh = '--', spys = '--'"_s);
        sql(u"DELETE FROM commod WHERE spmc = '盐'"_s);
    }
}

TEST_F(GoodsEntryTest, APurchaseTellsWhichBarcodesWereScanned)
{
    // 糖 has no barcode, but a scan finds it by its number.
    sql(u"INSERT INTO commod (spmc, spbh) VALUES ('糖', '6909999999996'), ('茶', 'C1')"_s);
    auto *window = openWindow<w_ware_stock>();
    fill(window, u"甲"_s, {}, u"0"_s);
    ASSERT_TRUE(bringToFront(window));
    press(window, "cb_1");
    for (const QString &sptm : {u"6909999999996"_s, u"6900000000014"_s})
        scanText(sptm);
    typeText(u"茶"_s);
    pressKey(Qt::Key_Return);
    pressKey(Qt::Key_Tab); // adds a copy of the line
    type(window, 2, u"jhsl"_s, u"2"_s);
    control<DataWindow>(window, "dw_1")->setCurrent(1);
    press(window, "cb_2"); // deletes the line that was copied; the copy still has the scanned barcode
    sql(u"UPDATE commod SET spbh = 'C2' WHERE spmc = '茶'"_s);
    press(window, "cb_3");
    EXPECT_EQ(stored(u"sptm spmc spbh"_s, u"commod_sptm ORDER BY sptm"_s),
              QStringList({u"6900000000014 茶 C2"_s, u"6909999999996 糖 6909999999996"_s}));
}

TEST_F(GoodsEntryTest, OnlyAPurchaseTellsAPriceThatNobodyHasTyped)
{
    sql(u"INSERT INTO commod (spmc, spjj) VALUES ('糖', 3)"_s);
    const std::pair<Window *(*)(), QString> kinds[]{{openEntry<w_ware_stock_reback>, u"4.0"_s},
                                                    {openEntry<w_ware_stock>, u"3.0"_s}};
    for (const auto &[open, price] : kinds) {
        Window *window = open();
        fill(window, u"甲"_s, {}, u"0"_s);
        press(window, "cb_1");
        type(window, 0, u"spmc"_s, u"糖"_s); // the catalogue's price, 3, is filled in
        type(window, 0, u"jhsl"_s, u"1"_s);
        sql(u"UPDATE commod SET spjj = 4"_s);
        press(window, "cb_3");
        EXPECT_EQ(stored(u"spjj"_s, u"commod"_s), QStringList(price));
        sql(u"UPDATE commod SET spjj = 3"_s);
    }
}

TEST_F(GoodsEntryTest, ANameTypedOnceMoreTellsTheCatalogueNothing)
{
    const QString bh = storedDocument<w_ware_stock>(u"甲"_s, {u"糖"_s, u"1"_s, u"2"_s});
    for (const bool isShared : {false, true}) {
        if (isShared)
            sql(u"INSERT INTO commod (spmc, spbh, spjj) VALUES ('糖', 'T2', 3)"_s);
        sql(u"UPDATE commod SET spjj = 3"_s);
        QWidget *window = openWindowOn<w_ware_stock_modify>(bh);
        ASSERT_TRUE(bringToFront(window));
        control<DataWindow>(window, "dw_1")->setFocus();
        control<DataWindow>(window, "dw_1")->setCurrent(0, u"spmc"_s);
        typeText(u"糖"_s);
        if (!isShared) // Enter would ask which of the two is meant
            pressKey(Qt::Key_Return);
        press(window, "cb_3");
        EXPECT_EQ(stored(u"spjj"_s, u"commod GROUP BY spjj"_s), QStringList(u"3.0"_s));
    }
}
