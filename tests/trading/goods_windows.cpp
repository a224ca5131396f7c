#include "finance/uo_comctl_datetime.h"
#include "support/lists.h"
#include "temp/picklist.h"
#include "trading/documenteditor.h"
#include "trading/documententry.h"
#include "trading/goods.h"
#include "trading/w_ware_sales.h"
#include "trading/w_ware_stock_setvalue.h"
#include <QLabel>
#include <QScreen>

const QString saveBeforeClosing = u"正在编辑的单据尚未保存，是否保存?"_s;
const QString confirmSaving = u"是否确认保存单据?"_s;
const QString nextDocument = u"是否继续录入新单据?"_s;

using GoodsWindowTest = GoodsTest;

TEST_F(GoodsWindowTest, ASaleNeedsNoMouse)
{
    sql(u"INSERT INTO clientml (khmc, flag) VALUES ('北京天宇公司', '客户'), ('北京超市', '客户')"_s);
    sql(u"INSERT INTO commod (spmc, spbh, spdw, spys, ggxh, spjj) VALUES ('白糖', 'B1', '袋', '--', '1kg', 3), "
        "('白盐', 'Y1', '包', '--', '--', 1)"_s);
    auto *window = openWindow<w_ware_sales>();
    const auto choose = [](QWidget *popup) { QTest::keyClick(popup, Qt::Key_Return); };
    ASSERT_TRUE(bringToFront(window));
    typeText(u"天宇"_s);
    whenShown<w_gysml_find>(choose);
    pressKey(Qt::Key_Return);
    ASSERT_TRUE(bringToFront(window));
    typeText(u"糖"_s);
    whenShown<w_ware_stock_spmc_find>(choose);
    pressKey(Qt::Key_Return);
    ASSERT_TRUE(bringToFront(window));
    typeText(u"12"_s); // the quantity
    pressKey(Qt::Key_Return);
    typeText(u"4.5"_s);
    pressKey(Qt::Key_Tab); // adds a copy of the line
    pressKey(Qt::Key_Return);
    pressKey(Qt::Key_Tab);
    typeText(u"新货"_s);
    pressKey(Qt::Key_Return);
    typeText(u"2"_s);
    pressKey(Qt::Key_Return);
    typeText(u"4.5"_s);
    QTest::keyClick(window, Qt::Key_R, Qt::AltModifier);
    EXPECT_EQ(control<QLabel>(window, "st_10")->text(), u"67.50"_s);
    QTest::keyClicks(QApplication::focusWidget(), u"67.5"_s);
    pressKey(Qt::Key_Return);
    pressKey(Qt::Key_Return);

    EXPECT_EQ(stored(u"khmc printf('%g',account_rec) printf('%g',ready_money) demo"_s, u"bill_head"_s),
              QStringList(u"北京天宇公司 67.5 67.5 前期应收款累计金额：0"_s));
    EXPECT_EQ(stored(u"spmc spbh ggdw ggxh printf('%g',xssl) printf('%g',spsj) printf('%g',xscb)"_s, u"ware_sales"_s),
              QStringList({u"白糖 B1 袋 1kg 12 4.5 3"_s, u"白糖 B1 袋 1kg 1 4.5 3"_s, u"新货 -- 个 -- 2 4.5 0"_s}));
}

TEST_F(GoodsWindowTest, APartyLeadsOnToTheLines)
{
    sql(u"INSERT INTO clientml (khmc, flag) VALUES ('北京', '客户'), ('北京超市', '客户')"_s);
    auto *window = openWindow<w_ware_sales>();
    ASSERT_TRUE(QTest::qWaitForWindowActive(window));
    auto *party = control<QComboBox>(window, "ddlb_1");
    auto *list = control<DataWindow>(window, "dw_1");
    const auto isInLines = [&](int count) {
        return list->store().rowCount() == count && list->isAncestorOf(QApplication::focusWidget());
    };
    typeText(u"北京超市"_s);
    pressKey(Qt::Key_Return);
    EXPECT_TRUE(isInLines(1));
    control<QPushButton>(window, "cb_2")->setFocus(); // as Alt+D does
    press(window, "cb_2");
    EXPECT_TRUE(isInLines(0));

    party->setFocus(); // as when the next document is for the same customer
    pressKey(Qt::Key_Return);
    EXPECT_TRUE(isInLines(1));

    party->setFocus();
    pressKey(Qt::Key_Down); // the list of all customers
    QTest::keyClick(QApplication::activePopupWidget(), Qt::Key_Up);
    QTest::keyClick(QApplication::activePopupWidget(), Qt::Key_Return);
    EXPECT_EQ(party->currentText(), u"北京"); // though 北京超市 contains it
    EXPECT_TRUE(isInLines(1));
}

TEST_F(GoodsWindowTest, AFailedSaveLeavesNothingBehindAndCanBeRepeated)
{
    auto fillAgain = [](QWidget *window) {
        fill(window, u"新伙伴"_s, {{u"新货"_s, u"3"_s, u"2"_s}}, u"1"_s);
        type(window, 0, u"ggdw"_s, u"新单位"_s);
        type(window, 0, u"sptm"_s, u"690123"_s);
    };
    QWidget *window = openWindow<w_ware_stock>();
    fillAgain(window);
    for (const char *table : {"bill_head", "ware_stock", "commod", "commod_sptm", "stock_ggdw", "bill_in_ex",
                              "cash_bill", "clientml", "cred_debt"}) {
        SCOPED_TRACE(table);
        const QStringList before = books();
        sql(u"CREATE TRIGGER failure BEFORE INSERT ON %1 BEGIN SELECT RAISE(ABORT, '磁盘已满'); END"_s.arg(
            QLatin1StringView(table)));
        takeTexts();
        press(window, "cb_3");
        const bool header = table == QLatin1StringView("bill_head");
        EXPECT_TRUE(takeTexts().last().contains(header ? u"磁盘已满"_s : u"保存失败!"_s));
        EXPECT_FALSE(window->close()); // closing offers to save first, which fails again
        sql(u"DROP TRIGGER failure"_s);
        EXPECT_EQ(books(), before);
        EXPECT_EQ(control<DataWindow>(window, "dw_1")->store().rowCount(), 1);
    }
    press(window, "cb_3");
    EXPECT_FALSE(window->isVisible());
    const QString bh = SQLCA.selectValue<QString>(u"SELECT bh FROM ware_stock WHERE spmc = '新货'"_s);

    window = openWindowOn<w_ware_stock_modify>(bh); // an editor replaces the whole document or nothing
    const QStringList before = books();
    control<QLineEdit>(window, "sle_2")->setText(u"送货上门"_s);
    sql(u"CREATE TRIGGER failure BEFORE INSERT ON cred_debt BEGIN SELECT RAISE(ABORT, ''); END"_s);
    press(window, "cb_3");
    EXPECT_EQ(books(), before);
    sql(u"DROP TRIGGER failure"_s);
    press(window, "cb_3");
    EXPECT_NE(books(), before);
}

TEST_F(GoodsWindowTest, ClosingLosesNothingThatWasToBeSaved)
{
    QWidget *window = openWindow<w_ware_sales>();
    fill(window, u"甲"_s, {{u"糖"_s, u"1"_s, u"2"_s}}, u"2"_s);
    refused.insert(confirmSaving);
    EXPECT_FALSE(window->close());
    refused.erase(confirmSaving);

    refused.erase(nextDocument);
    EXPECT_FALSE(window->close()); // saves, and goes on with a new document
    EXPECT_EQ(control<QLabel>(window, "st_4")->text(), u"单据编号： 20240307-0002"_s);
    EXPECT_EQ(control<QComboBox>(window, "ddlb_1")->currentText(), u"甲"_s);
    EXPECT_EQ(control<QLineEdit>(window, "sle_1")->text(), u"0"_s);
    takeTexts();
    EXPECT_TRUE(window->close());
    EXPECT_EQ(takeTexts(), QStringList());

    window = openWindowOn<w_ware_sales_modify>(u"20240307-0001"_s);
    control<QLineEdit>(window, "sle_2")->setText(u"送货上门"_s); // a changed remark alone is reason to ask
    EXPECT_TRUE(window->close());
    EXPECT_EQ(takeTexts().first(), saveBeforeClosing);
    EXPECT_EQ(stored(u"demo"_s, u"bill_head"_s), QStringList(u"送货上门"_s));
}

TEST_F(GoodsWindowTest, NoDocumentBeginsWithoutANumberOfItsOwn)
{
    sql(u"INSERT INTO cash_bill (bh, types) VALUES ('20240307-0001', '现金收入')"_s); // the day's first number is taken
    EXPECT_EQ(openWindow<w_ware_sales>(), nullptr);
    EXPECT_TRUE(takeTexts().first().startsWith(u"检测到新增单据编号已经存在"_s));
    EXPECT_NE(openWindow<w_ware_sales>(), nullptr);

    sql(u"UPDATE fph_register SET last_no = '9999'"_s);
    EXPECT_EQ(openWindow<w_ware_stock>(), nullptr);
    EXPECT_EQ(takeTexts(), QStringList(u"当日开票单号超出设定范围!"_s));
}

TEST_F(GoodsWindowTest, IncompleteDocumentsAreRefusedWithTheReason)
{
    struct Case {
        QWidget *window;
        QString party;
        int lines;
        QString column, value, refusal;
    };
    const QString quantity = u"xssl"_s, price = u"spsj"_s;
    const Case cases[] = {
        {openWindow<w_ware_sales>(), {}, 0, {}, {}, u"先选择客户名称!"_s},
        {openWindow<w_ware_sales>(), u"甲"_s, 0, {}, {}, u"请添加销售商品信息!"_s},
        {openWindow<w_ware_sales>(), u"甲"_s, 1, u"spmc"_s, {}, u"第1行商品名称不能空缺!"_s},
        {openWindow<w_ware_sales>(), u"甲"_s, 2, price, {}, u"第2行数量、价格不能为空缺!"_s},
        {openWindow<w_ware_sales_reback>(), u"甲"_s, 1, quantity, u"0"_s, u"第1行退货数量不能空缺!"_s},
        {openWindow<w_ware_stock_reback>(), u"乙"_s, 1, u"spjj"_s, {}, u"第1行退货价格信息不能空缺!"_s},
    };
    for (const Case &c : cases) {
        auto *list = control<DataWindow>(c.window, "dw_1");
        control<QComboBox>(c.window, "ddlb_1")->setCurrentText(c.party);
        while (list->store().rowCount() > 0)
            press(c.window, "cb_2");
        for (int i = 0; i < c.lines; ++i)
            addLine(c.window, {u"糖"_s, u"1"_s, u"2"_s});
        if (c.lines > 0)
            type(c.window, c.lines - 1, c.column, c.value);
        takeTexts();
        press(c.window, "cb_3");
        EXPECT_EQ(takeTexts().last(), c.refusal);
    }
    EXPECT_EQ(SQLCA.selectValue<int>(u"SELECT COUNT(*) FROM bill_head"_s), 0);
}

TEST_F(GoodsWindowTest, AProductBringsItsPriceByTheWayItCame)
{
    QWidget *window = openWindow<w_ware_sales>();
    fill(window, u"甲"_s, {{u"糖"_s, u"1"_s, u"9"_s, u"5"_s}}, u"9"_s);
    press(window, "cb_3");
    sql(u"UPDATE commod SET spjj = 4, spsj1 = 7"_s);
    const FoundProduct sugar{.spmc = u"糖"_s, .spjj = 4, .spsj1 = 7};
    struct {
        GoodsWindow *window;
        QString khmc, typed, picked, scanned; // the customer, then price and cost by GoodsLines::Origin
    } const cases[] = {
        {openWindow<w_ware_sales>(), u"甲"_s, u"9 4"_s, u"9 4"_s, u"9 4"_s},
        {openWindow<w_ware_sales>(), u"乙"_s, u"0 4"_s, u"0 4"_s, u"7 4"_s},
        {openWindow<w_ware_sales_reback>(), u"甲"_s, u"9 5"_s, u"9 5"_s, u"9 5"_s},
        {openWindow<w_ware_sales_reback>(), u"乙"_s, u"7 4"_s, u"0 0"_s, u"0 0"_s},
    };
    for (const auto &c : cases) {
        const DataStore &rows = control<DataWindow>(c.window, "dw_1")->store();
        const auto last = [&rows] {
            const int row = rows.rowCount() - 1;
            return rows.number(row, u"spsj"_s)->toString() + u' ' + rows.number(row, u"xscb"_s)->toString();
        };
        control<QComboBox>(c.window, "ddlb_1")->setCurrentText(c.khmc);
        press(c.window, "cb_1");
        type(c.window, rows.rowCount() - 1, u"spmc"_s, u"糖"_s);
        EXPECT_EQ(last(), c.typed);
        c.window->takeProduct(sugar);
        EXPECT_EQ(last(), c.picked);
        c.window->takeScannedProduct(sugar);
        EXPECT_EQ(last(), c.scanned);
    }
}

TEST_F(GoodsWindowTest, OnASmallScreenItBecomesNarrow)
{
    ASSERT_LT(QGuiApplication::primaryScreen()->size().width(), 1024);
    EXPECT_LE(openWindow<w_ware_sales>()->width(), 1024);
}

TEST_F(GoodsWindowTest, TheOpeningStockIsReplacedAsAWhole)
{
    QWidget *window = openWindow<w_ware_stock_setvalue>();
    for (const char16_t *product : {u"糖", u"盐", u"米"})
        addLine(window, {QString::fromUtf16(product), u"3"_s, u"0.333"_s});
    press(window, "cb_3");
    EXPECT_FALSE(window->isVisible());

    window = openWindow<w_ware_stock_setvalue>();
    control<DataWindow>(window, "dw_1")->setCurrent(1);
    press(window, "cb_2");
    press(window, "cb_3");
    window = openWindow<w_ware_stock_setvalue>();
    control<uo_comctl_datetime>(window, "uo_1")->setDate({2024, 1, 1});
    window->close(); // asks whether to save: the day is a change, too
    EXPECT_EQ(stored(u"date(rq)"_s, u"ware_stock"_s), QStringList({u"2024-01-01"_s, u"2024-01-01"_s}));
    EXPECT_EQ(stored(u"bh types idbh spmc printf('%g',jhsl) printf('%g',ysje)"_s, u"ware_stock"_s),
              QStringList({u"期初库存 期初库存 1 糖 3 0.999"_s, u"期初库存 期初库存 2 米 3 0.999"_s}));
    EXPECT_EQ(stored(u"printf('%g',spjj)"_s, u"commod"_s), QStringList({u"0.333"_s, u"0.333"_s, u"0.333"_s}));
}
