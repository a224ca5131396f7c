#include "finance/operator.h"
#include "support/fixture.h"
#include "support/lists.h"
#include "system/w_commod.h"
#include "system/w_gysml_modify.h"
#include "system/w_spmc_modify.h"
#include "temp/picklist.h"
#include "temp/w_khmc_temp.h"
#include "temp/w_spmc_temp.h"
#include "temp/w_sptm_temp.h"
#include <QComboBox>
#include <QCompleter>
#include <QLabel>
#include <QLineEdit>

const QString saveFirst = u"您所修改的信息尚未保存数据，是否保存?"_s;
const QString followNewProduct =
    u"商品名称被修改，是否同时更新往来账务单据中的商品信息?\r选‘是’更新所有单据；选‘否’仅更新商品目录。"_s;
const QString followProduct = u"如果修改了商品信息请选择下列更新方式：\r选‘是’更新所有单据；选‘否’仅更新商品目录。"_s;
const QString followParty =
    u"单位名称被修改，是否更新全部单据中的单位名称?\r选‘是’更新所有单据；选‘否’仅更新客户资料目录。"_s;

/**
 * The lists of products, parties and barcodes, and their editors, in which cb_1 saves. The buttons of the lists:
 *
 *     w_commod        cb_1 enters a new product, cb_7 changes the current one, cb_2 deletes it, cb_3 saves the list
 *     w_gysml_modify  cb_5 enters a new party, cb_1 changes the current one, cb_2 deletes it
 *     w_spmc_modify   cb_1 adds a barcode, cb_2 deletes the current one, cb_3 saves the list
 */
struct CatalogueTest : ProgramTest {
    CatalogueTest() { fill(); }

    static void fill()
    {
        for (const char16_t *table : {u"commod", u"commod_sptm", u"clientml", u"ware_sales", u"ware_stock",
                                      u"bill_head", u"cash_bill", u"bill_in_ex", u"cred_debt"})
            sql(u"DELETE FROM %1"_s.arg(QStringView(table)));
        sql(u"INSERT INTO commod (idbh, spmc, splb, spbh, ggxh, spys, spdw, spjj, spsj1, cbjflag) VALUES "
            "(5, '红茶', '茶', 'R1', '500g', '--', '袋', 8, 12.5, '加权平均'), "
            "(9, '绿茶', '茶', 'G1', '250g', '--', '袋', 9, 15, '加权平均')"_s);
        sql(u"INSERT INTO commod_sptm (idbh, sptm, spmc) VALUES (1, '6901', '红茶'), (2, '6902', '红茶')"_s);
        sql(u"INSERT INTO clientml (khmc, flag, tel) VALUES ('大华', '客户', '1'), ('天宇', '供货商', '2')"_s);
        sql(u"INSERT INTO ware_sales (bh, idbh, types, rq, spmc, spbh, ggdw, xssl, spsj, xsje, xscb) "
            "VALUES ('1', 1, '销售', '2024-03-07', '红茶', 'R1', '袋', 1, 1, 1, 1)"_s);
        sql(u"INSERT INTO ware_stock (bh, idbh, types, rq, spmc, spbh, ggdw, jhsl, spjj, ysje) "
            "VALUES ('2', 1, '进货', '2024-03-07', '红茶', 'R1', '袋', 1, 1, 1)"_s);
        for (const char16_t *table : {u"bill_head", u"cash_bill", u"bill_in_ex", u"cred_debt"})
            sql(u"INSERT INTO %1 (bh, types, rq, khmc, ready_money%2) VALUES ('1', '销售', '2024-03-07', '大华', 0%3)"_s
                    .arg(QStringView(table), QStringView(table) == u"bill_head" ? u", account_rec"_s : QString(),
                         QStringView(table) == u"bill_head" ? u", 0"_s : QString()));
    }

    static DataWindow *list(const QWidget *window) { return control<DataWindow>(window, "dw_1"); }
    static DataStore &rows(const QWidget *window) { return list(window)->store(); }
    static QString names(const QString &column, const QString &table)
    {
        return SQLCA.selectTexts(u"SELECT %1 FROM %2 ORDER BY id"_s.arg(column, table)).join(u' ');
    }
    /** Returns what the documents of fill() say: products with number and unit, then parties, table by table. */
    static QString inDocuments()
    {
        return SQLCA
            .selectTexts(u"SELECT spmc || spbh || ggdw FROM ware_sales UNION ALL SELECT spmc || spbh || ggdw FROM "
                         "ware_stock UNION ALL SELECT khmc FROM bill_head UNION ALL SELECT khmc FROM cash_bill UNION "
                         "ALL SELECT khmc FROM bill_in_ex UNION ALL SELECT khmc FROM cred_debt"_s)
            .join(u' ');
    }

    /** Renames the current row in its editor and saves. Returns true if that has closed the editor. */
    template <class Editor> bool rename(QWidget *window, const char *modify, const char *nameBox, const QString &name)
    {
        bool closed = false;
        whenShown<Editor>([&](Editor *editor) {
            control<QComboBox>(editor, nameBox)->setCurrentText(name);
            press(editor, "cb_1");
            closed = !editor->isVisible();
            editor->close();
        });
        press(window, modify);
        return closed;
    }
};

TEST_F(CatalogueTest, AProductIsEnteredWithoutTheMouse)
{
    auto *window = openWindow<w_commod>();
    whenShown<w_spmc_temp>([&](w_spmc_temp *editor) {
        ASSERT_TRUE(QTest::qWaitForWindowActive(editor));
        typeText(u"乌龙茶"_s);
        for (const QString &text :
             {u""_s, u"茶"_s, u"W1"_s, u"100g"_s, u"盒"_s, u"褐"_s, u"新"_s, u""_s, u"１0。5"_s}) {
            if (!text.isEmpty())
                typeText(text);
            pressKey(Qt::Key_Return);
        }
        EXPECT_TRUE(control<QLineEdit>(editor, "sle_3")->hasFocus());
        list(editor)->setFocus();
        typeText(u"6911"_s);
        pressKey(Qt::Key_Return);
        typeText(u"6912"_s);
        pressKey(Qt::Key_Return);
        EXPECT_EQ(control<QLabel>(editor, "st_14")->text(), u"当前共  2  行条形码");
        QTest::keyClick(editor, Qt::Key_S, Qt::AltModifier);
    });
    press(window, "cb_1");
    EXPECT_EQ(takeTexts(), QStringList());
    EXPECT_EQ(rows(window).text(list(window)->currentRow(), u"spmc"_s), u"乌龙茶");
    EXPECT_EQ(names(u"idbh || spmc || splb || spbh || ggxh || spdw || spys || demo || printf('%g', spjj) || cbjflag"_s,
                    u"commod WHERE id > 2"_s),
              u"3乌龙茶茶W1100g盒褐新10.5加权平均");
    EXPECT_EQ(names(u"sptm || spmc || splb || spbh || ggxh || spdw || spys || printf('%g', spjj)"_s,
                    u"commod_sptm WHERE id > 2"_s),
              u"6911乌龙茶茶W1100g盒褐10.5 6912乌龙茶茶W1100g盒褐10.5");
    EXPECT_THAT(SQLCA.selectTexts(u"SELECT ggdw FROM stock_ggdw"_s),
                testing::UnorderedElementsAre(u"个", u"盒", u"袋"));
}

TEST_F(CatalogueTest, ANewNameReachesTheDocumentsWhereTheOperatorWantsIt)
{
    const QString before = u"红茶R1袋 红茶R1袋 大华 大华 大华 大华"_s;
    const struct {
        bool product;
        const char16_t *name;
        bool everywhere, closes;
        const char16_t *says, *catalogue, *documents;
    } cases[] = {
        {true, u"绿茶", true, false, u"商品目录已经存在相同商品名称，请勿重复添加！", u"红茶 绿茶", nullptr},
        {true, u"", true, false, u"商品名称不能空缺!", u"红茶 绿茶", nullptr},
        {false, u"", true, false, u"名称不能空缺!", u"大华 天宇", nullptr},
        {true, u"O'Neil 100%", false, true, nullptr, u"O'Neil 100% 绿茶", nullptr},
        {true, u"O'Neil 100%", true, true, nullptr, u"O'Neil 100% 绿茶",
         u"O'Neil 100%R1袋 O'Neil 100%R1袋 大华 大华 大华 大华"},
        {false, u"<b>", false, true, nullptr, u"<b> 天宇", nullptr},
        {false, u"<b>", true, true, nullptr, u"<b> 天宇", u"红茶R1袋 红茶R1袋 <b> <b> <b> <b>"},
        {false, u"天宇", true, true, nullptr, u"天宇", u"红茶R1袋 红茶R1袋 天宇 天宇 天宇 天宇"}, // they merge
        {false, u"天宇", false, true, nullptr, u"天宇", nullptr},
    };
    for (const auto &[product, name, everywhere, closes, says, catalogue, documents] : cases) {
        const QString to = QString::fromUtf16(name), question = product ? followNewProduct : followParty;
        SCOPED_TRACE(to.toStdString());
        fill();
        refused = everywhere ? std::set<QString>() : std::set{question};
        QWidget *window = product ? static_cast<QWidget *>(openWindow<w_commod>()) : openWindow<w_gysml_modify>();
        list(window)->setCurrent(rows(window).find(product ? u"spmc = '红茶'"_s : u"khmc = '大华'"_s));
        EXPECT_EQ(product ? rename<w_spmc_temp>(window, "cb_7", "ddlb_3", to)
                          : rename<w_khmc_temp>(window, "cb_1", "ddlb_2", to),
                  closes);
        EXPECT_EQ(takeTexts(), QStringList(says ? QString::fromUtf16(says) : question));
        EXPECT_EQ(product ? names(u"spmc"_s, u"commod"_s) : names(u"khmc"_s, u"clientml"_s),
                  QString::fromUtf16(catalogue));
        EXPECT_EQ(inDocuments(), documents ? QString::fromUtf16(documents) : before);
        window->close();
    }
}

TEST_F(CatalogueTest, TwoSpellingsOfAProductBecomeOne)
{
    sql(u"UPDATE ware_stock SET spmc = '绿茶', spbh = 'G1'"_s);
    auto *window = openWindow<w_commod>();
    list(window)->setCurrent(rows(window).find(u"spmc = '绿茶'"_s));
    press(window, "cb_2");
    press(window, "cb_3");
    EXPECT_TRUE(rename<w_spmc_temp>(window, "cb_7", "ddlb_3", u"绿茶"_s));
    EXPECT_EQ(names(u"spmc || spbh"_s, u"commod"_s), u"绿茶R1");
    EXPECT_EQ(SQLCA.selectTexts(u"SELECT spmc FROM ware_sales UNION ALL SELECT spmc FROM ware_stock"_s),
              QStringList({u"绿茶"_s, u"绿茶"_s}));
}

TEST_F(CatalogueTest, APartyTakesTheNameOfOneThatIsJustBeingDeleted)
{
    auto *window = openWindow<w_gysml_modify>();
    list(window)->setCurrent(rows(window).find(u"khmc = '天宇'"_s));
    press(window, "cb_2");
    EXPECT_TRUE(rename<w_khmc_temp>(window, "cb_1", "ddlb_2", u"天宇"_s));
    EXPECT_EQ(names(u"khmc || tel"_s, u"clientml"_s), u"天宇1");
    press(window, "cb_2");
    EXPECT_TRUE(rename<w_khmc_temp>(window, "cb_5", "ddlb_2", u"天宇"_s)); // a new party
    EXPECT_EQ(names(u"khmc || tel"_s, u"clientml"_s), u"天宇");
}

TEST_F(CatalogueTest, AFailedSaveChangesNothingAndCanBeRepeated)
{
    const auto books = [] {
        return inDocuments() + names(u"spmc"_s, u"commod"_s) + names(u"spmc || sptm"_s, u"commod_sptm"_s) +
               names(u"khmc"_s, u"clientml"_s);
    };
    const QString before = books();
    auto *products = openWindow<w_commod>();
    auto *parties = openWindow<w_gysml_modify>();
    list(products)->setCurrent(1);
    press(products, "cb_2"); // deletes 绿茶, without saving that yet
    for (const char *step : {"DELETE ON commod", "UPDATE ON commod", "UPDATE ON ware_stock", "UPDATE ON commod_sptm",
                             "INSERT ON stock_ggdw", "UPDATE ON clientml", "UPDATE ON cred_debt"}) {
        SCOPED_TRACE(step);
        sql(u"CREATE TRIGGER failure BEFORE %1 BEGIN SELECT RAISE(ABORT, '磁盘已满'); END"_s.arg(
            QLatin1StringView(step)));
        const bool party =
            QLatin1StringView(step).endsWith("clientml"_L1) || QLatin1StringView(step).endsWith("debt"_L1);
        EXPECT_FALSE(party ? rename<w_khmc_temp>(parties, "cb_1", "ddlb_2", u"大华超市"_s)
                           : rename<w_spmc_temp>(products, "cb_7", "ddlb_3", u"祁门红茶"_s));
        EXPECT_EQ(takeTexts(), QStringList({party ? followParty : followNewProduct, u"保存失败!"_s}));
        sql(u"DROP TRIGGER failure"_s);
        EXPECT_EQ(books(), before);
        EXPECT_EQ(rows(products).rowCount(), 1);
        EXPECT_FALSE(rows(parties).isChanged());
    }
    EXPECT_TRUE(rename<w_spmc_temp>(products, "cb_7", "ddlb_3", u"祁门红茶"_s));
    EXPECT_EQ(names(u"idbh || spmc"_s, u"commod"_s), u"1祁门红茶"); // the deletion of 绿茶 was saved, too
    EXPECT_EQ(names(u"spmc || sptm"_s, u"commod_sptm"_s), u"祁门红茶6901 祁门红茶6902");
    EXPECT_TRUE(products->close() && parties->close());
    EXPECT_EQ(takeTexts(), QStringList(followNewProduct));
}

TEST_F(CatalogueTest, ListsAskBeforeTheyForgetChanges)
{
    const auto isGone = [](const char16_t *table) {
        return SQLCA.selectValue<int>(u"SELECT COUNT(*) FROM %1"_s.arg(QStringView(table))) == 1;
    };
    const std::pair<const char16_t *, QWidget *(*)()> windows[] = {
        {u"commod", [] { return static_cast<QWidget *>(openWindow<w_commod>()); }},
        {u"clientml", [] { return static_cast<QWidget *>(openWindow<w_gysml_modify>()); }},
        {u"commod_sptm", [] { return static_cast<QWidget *>(openWindow<w_spmc_modify>()); }},
    };
    for (const auto &[table, open] : windows) {
        EXPECT_TRUE(open()->close()); // nothing was changed: no question
        EXPECT_EQ(takeTexts(), QStringList());
        for (const bool yes : {false, true}) {
            refused = yes ? std::set<QString>() : std::set{saveFirst};
            QWidget *window = open();
            press(window, "cb_2");
            EXPECT_FALSE(isGone(table));
            EXPECT_TRUE(window->close());
            EXPECT_EQ(takeTexts(), QStringList(saveFirst));
            EXPECT_EQ(isGone(table), yes);
        }
    }
}

TEST_F(CatalogueTest, ListsFollowWhatOtherWindowsStore)
{
    auto *window = openWindow<w_commod>();
    const auto listed = [window] {
        comeBack(window);
        return rows(window).rowCount();
    };
    list(window)->setCurrent(1);
    sql(u"INSERT INTO commod (spmc) VALUES ('白茶')"_s); // as a purchase does
    EXPECT_EQ(listed(), 3);
    EXPECT_EQ(rows(window).text(list(window)->currentRow(), u"spmc"_s), u"绿茶");
    whenShown<w_spmc_temp>([&](w_spmc_temp *editor) {
        sql(u"INSERT INTO commod (spmc) VALUES ('花茶')"_s);
        EXPECT_EQ(listed(), 3); // not read again while the editor of a row is open
        editor->close();
    });
    press(window, "cb_7");
    EXPECT_EQ(listed(), 4);
    press(window, "cb_2");
    rows(window).setItem(0, u"spsj1"_s, 3);
    sql(u"INSERT INTO commod (spmc) VALUES ('黑茶')"_s);
    sql(u"UPDATE commod SET spjj = 7"_s);
    EXPECT_EQ(listed(), 3); // not read again, which would lose unsaved changes
    press(window, "cb_3");
    EXPECT_EQ(takeTexts(), QStringList()); // a purchase price that has changed meanwhile prevents no save
    EXPECT_EQ(listed(), 4);
}

TEST_F(CatalogueTest, ARowThatWasBegunGetsWhatIsMeantForIt)
{
    auto *window = openWindow<w_spmc_modify>();
    ASSERT_TRUE(bringToFront(window));
    press(window, "cb_1");
    sql(u"INSERT INTO commod_sptm (sptm, spmc) VALUES ('6911', '白糖')"_s);
    comeBack(window);
    whenShown<w_ware_stock_spmc_find>([](QWidget *popup) {
        sql(u"INSERT INTO commod_sptm (sptm, spmc) VALUES ('6912', '白糖')"_s);
        QTest::keyClick(popup, Qt::Key_Return);
    });
    pressKey(Qt::Key_Return);
    ASSERT_TRUE(bringToFront(window));
    typeText(u"6903"_s);
    press(window, "cb_3");
    EXPECT_EQ(names(u"sptm || spmc"_s, u"commod_sptm"_s), u"6901红茶 6902红茶 6911白糖 6912白糖 6903红茶");
}

TEST_F(CatalogueTest, APriceListSaysWhichProductSomebodyHasRenamed)
{
    auto *window = openWindow<w_commod>();
    for (int row : {0, 1})
        rows(window).setItem(row, u"spsj1"_s, 20);
    const int green = rows(window).find(u"spmc = '绿茶'"_s);
    sql(u"UPDATE commod SET spmc = '龙井' WHERE spmc = '绿茶'"_s);
    press(window, "cb_3");
    EXPECT_EQ(takeTexts(), QStringList(u"要保存的数据“绿茶”已被其他用户修改或删除，请重新打开后再试。"_s));
    rows(window).setItem(green, u"spsj1"_s, 15); // as stored: only 红茶 is to be saved
    press(window, "cb_3");
    EXPECT_EQ(takeTexts(), QStringList());
    EXPECT_EQ(names(u"spmc || printf('%g', spsj1)"_s, u"commod"_s), u"红茶20 龙井15");
}

TEST_F(CatalogueTest, ADeletedRowThatSomebodyHasChangedKeepsNobodyFromSaving)
{
    auto *window = openWindow<w_commod>();
    rows(window).setItem(rows(window).find(u"spmc = '红茶'"_s), u"spsj1"_s, 20);
    list(window)->setCurrent(rows(window).find(u"spmc = '绿茶'"_s));
    press(window, "cb_2");
    sql(u"UPDATE commod SET spmc = '龙井' WHERE spmc = '绿茶'"_s);
    press(window, "cb_3");
    EXPECT_EQ(takeTexts(), QStringList(u"要保存的数据“绿茶”已被其他用户修改或删除，请重新打开后再试。"_s));
    press(window, "cb_3");
    EXPECT_EQ(takeTexts(), QStringList());
    EXPECT_EQ(names(u"spmc || printf('%g', spsj1)"_s, u"commod"_s), u"红茶20 龙井15");
}

TEST_F(CatalogueTest, TypingGoesOnInTheListAfterASave)
{
    auto *window = openWindow<w_commod>();
    ASSERT_TRUE(QTest::qWaitForWindowActive(window));
    list(window)->setCurrent(0, u"spsj1"_s);
    for (const QString &price : {u"20"_s, u"21"_s}) {
        typeText(price);
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_S, Qt::AltModifier);
        EXPECT_EQ(names(u"printf('%g', spsj1)"_s, u"commod WHERE id = 1"_s), price);
    }
}

TEST_F(CatalogueTest, TheCleanUpMergesOnlyWhatAgrees)
{
    const struct {
        const char16_t *rows, *left, *says;
    } cases[] = {
        {u"('茶', '/', 3, NULL), ('茶', 'T1', NULL, 4)", u"茶 T1 3 4", u""},
        {u"('茶', 'T1', 3, 4), ('茶', 'T1', 3, 4), ('茶', '--', 0, 4)", u"茶 T1 3 4", u""},
        {u"('茶', 'T1', 3, 4), ('茶', 'T2', 3, 4), ('糖', NULL, NULL, 1)", u"茶 T1 3 4|茶 T2 3 4|糖 -- 0 1",
         u"商品目录中  茶  存在同名的重复信息，请手工删除重复信息。"},
        {u"('茶', 'T1', 3, 4), ('茶 ', 'T1', 3, 4)", u"茶 T1 3 4|茶  T1 3 4", u""},
    };
    for (const auto &[added, left, says] : cases) {
        sql(u"DELETE FROM commod"_s);
        sql(u"INSERT INTO commod (spmc, spbh, spjj, kcslmin) VALUES "_s + QString::fromUtf16(added));
        auto *window = openWindow<w_commod>();
        press(window, "cb_5");
        EXPECT_EQ(
            SQLCA
                .selectTexts(u"SELECT spmc || ' ' || spbh || printf(' %g %g', spjj, kcslmin) FROM commod ORDER BY id"_s)
                .join(u'|'),
            QString::fromUtf16(left));
        EXPECT_EQ(takeTexts().join(u' '), QString::fromUtf16(says));
        EXPECT_TRUE(window->close());
    }
}

TEST_F(CatalogueTest, ABarcodeTakesItsProductFromTheCatalogue)
{
    auto *window = openWindow<w_spmc_modify>();
    ASSERT_TRUE(QTest::qWaitForWindowActive(window));
    press(window, "cb_1");
    press(window, "cb_3"); // an empty row is neither stored nor refused
    EXPECT_EQ(takeTexts(), QStringList());
    press(window, "cb_1");
    rows(window).setItem(2, u"sptm"_s, u"6903"_s);
    press(window, "cb_3");
    EXPECT_EQ(takeTexts(), QStringList(u"第3行商品名称不能空缺!"_s));
    typeText(u"绿"_s);
    whenShown<w_ware_stock_spmc_find>([](QWidget *popup) { QTest::keyClick(popup, Qt::Key_Return); });
    pressKey(Qt::Key_Return);
    ASSERT_TRUE(bringToFront(window));
    typeText(u"6901"_s);
    press(window, "cb_3");
    EXPECT_EQ(
        names(u"idbh || sptm || spmc || splb || spbh || ggxh || printf('%g', spjj)"_s, u"commod_sptm WHERE id = 3"_s),
        u"36901绿茶茶G1250g9");
    press(window, "cb_5");
    EXPECT_EQ(takeTexts(), QStringList(u"条形码目录中  6901  存在重复条形码信息，请手工删除。"_s));
    EXPECT_EQ(rows(window).text(list(window)->currentRow(), u"sptm"_s), u"6901");
    EXPECT_EQ(names(u"spbh"_s, u"commod_sptm"_s), u"-- -- G1");
}

TEST_F(CatalogueTest, AStoredBarcodeGoesToTheOneOfTwoNamesakesThatIsPicked)
{
    sql(u"INSERT INTO commod (spmc, splb, spbh, ggxh, spdw, spjj) VALUES ('红茶', '礼品', 'R2', '100g', '盒', 20)"_s);
    auto *window = openWindow<w_spmc_modify>();
    ASSERT_TRUE(QTest::qWaitForWindowActive(window));
    for (const auto move : {Qt::Key_Down, Qt::Key_Shift}) { // the second time the list opens at R2
        list(window)->setCurrent(0, u"spmc"_s);
        whenShown<w_ware_stock_spmc_find>([move](QWidget *popup) {
            QTest::keyClick(popup, move);
            QTest::keyClick(popup, Qt::Key_Return);
        });
        QTest::keyClick(list(window)->focusProxy(), Qt::Key_Return);
        press(window, "cb_3");
        EXPECT_EQ(names(u"sptm || spmc || splb || spbh || ggxh || spdw || spjj"_s, u"commod_sptm WHERE id = 1"_s),
                  u"6901红茶礼品R2100g盒20.0");
    }
}

TEST_F(CatalogueTest, BarcodesFollowWhatChangesInTheirProduct)
{
    const auto change = [](const QString &spbh, const QString &ggxh) {
        auto *window = openWindow<w_commod>();
        rows(window).setItem(rows(window).find(u"spbh = "_s + quoted(spbh)), u"ggxh"_s, ggxh);
        press(window, "cb_3");
        window->close();
        return names(u"sptm || spbh || ggxh"_s, u"commod_sptm"_s);
    };
    EXPECT_EQ(change(u"R1"_s, u"250g"_s), u"6901R1250g 6902R1250g");
    sql(u"INSERT INTO commod (spmc, spbh) VALUES ('红茶', 'R2')"_s); // same name, another number
    sql(u"UPDATE commod_sptm SET spbh = 'R2' WHERE sptm = '6902'"_s);
    EXPECT_EQ(change(u"R2"_s, u"100g"_s), u"6901R1250g 6902R2100g");
}

TEST_F(CatalogueTest, TheEditorOfAProductLeavesItsNamesakeAlone)
{
    sql(u"INSERT INTO commod (spmc, spbh, spdw) VALUES ('红茶', 'R2', '盒')"_s);
    sql(u"UPDATE commod_sptm SET spbh = iif(sptm = '6901', 'R1', 'R2')"_s);
    sql(u"UPDATE ware_stock SET spbh = 'R2'"_s);
    auto *window = openWindow<w_commod>();
    list(window)->setCurrent(rows(window).find(u"spbh = 'R2'"_s));
    whenShown<w_spmc_temp>([](w_spmc_temp *editor) {
        EXPECT_EQ(shownRows(editor, "dw_1", u"sptm"_s), QStringList({u"6902"_s, u""_s}));
        control<QLineEdit>(editor, "sle_7")->setText(u"R3"_s);
        list(editor)->store().setItem(1, u"sptm"_s, u"6903"_s);
        press(editor, "cb_1");
    });
    press(window, "cb_7");
    EXPECT_EQ(names(u"sptm || spbh || ifnull(spdw, '')"_s, u"commod_sptm"_s), u"6901R1 6902R3盒 6903R3盒");
    EXPECT_EQ(inDocuments(), u"红茶R1袋 红茶R3盒 大华 大华 大华 大华");
}

TEST_F(CatalogueTest, TheLastBarcodeOfAProductCanGo)
{
    auto *window = openWindow<w_commod>();
    refused = {followProduct};
    whenShown<w_spmc_temp>([&](w_spmc_temp *editor) {
        ASSERT_TRUE(QTest::qWaitForWindowActive(editor));
        const auto *hint = control<QLabel>(editor, "st_14");
        list(editor)->setFocus();
        EXPECT_TRUE(hint->text().endsWith(u"按Del键删除一行条形码，当前共  2  行条形码"));
        control<QPushButton>(editor, "cb_1")->setFocus();
        EXPECT_EQ(hint->text(), u""); // a button has no hint
        list(editor)->setFocus();
        list(editor)->setCurrent(0);
        pressKey(Qt::Key_Delete);
        EXPECT_TRUE(QTest::qWaitFor([hint] { return hint->text() == u"当前共  1  行条形码"; }));
        clickCell(list(editor), 0, u"sptm"_s);
        EXPECT_TRUE(hint->text().endsWith(u"按Del键删除一行条形码，当前共  1  行条形码"));
        pressKey(Qt::Key_Delete);
        press(editor, "cb_1");
    });
    press(window, "cb_7");
    EXPECT_EQ(names(u"sptm"_s, u"commod_sptm"_s), u"");

    auto *barcodes = openWindowOn<w_sptm_temp>(2);
    ASSERT_TRUE(QTest::qWaitForWindowActive(barcodes));
    typeText(u"7001"_s);
    pressKey(Qt::Key_Return);
    EXPECT_EQ(control<QLabel>(barcodes, "st_14")->text(), u"当前共  1  行条形码");
    pressKey(Qt::Key_Delete); // the free row stays, so that the next code doesn't replace this one
    typeText(u"7002"_s);
    control<QPushButton>(barcodes, "cb_1")->setFocus(); // a click ends a barcode as Enter does
    EXPECT_EQ(control<QLabel>(barcodes, "st_14")->text(), u"当前共  2  行条形码");
    QWidget *area = static_cast<QAbstractItemView *>(list(barcodes)->focusProxy())->viewport();
    QTest::mouseClick(area, Qt::LeftButton, {}, area->rect().bottomLeft()); // below all barcodes
    typeText(u"7003"_s);
    press(barcodes, "cb_1");
    EXPECT_EQ(names(u"sptm || spmc || spbh"_s, u"commod_sptm"_s), u"7001绿茶G1 7002绿茶G1 7003绿茶G1");
}

TEST_F(CatalogueTest, PartiesAreFoundWhileOneIsEntered)
{
    auto *window = openWindow<w_gysml_modify>();
    auto *kind = control<QComboBox>(window, "ddlb_1");
    kind->setCurrentText(u"客户"_s);
    emit kind->activated(kind->currentIndex());
    EXPECT_EQ(rows(window).rowCount(), 1);
    whenShown<w_khmc_temp>([&](w_khmc_temp *editor) {
        ASSERT_TRUE(QTest::qWaitForWindowActive(editor));
        auto *name = control<QComboBox>(editor, "ddlb_2");
        auto *tel = control<QLineEdit>(editor, "sle_3");
        EXPECT_EQ(control<QComboBox>(editor, "ddlb_1")->currentText(), u"供货商");
        typeText(u"华"_s);
        whenShown<w_gysml_find>([](QWidget *popup) { QTest::keyClick(popup, Qt::Key_Return); });
        pressKey(Qt::Key_Return);
        EXPECT_EQ(name->currentText(), u"大华");
        EXPECT_EQ(tel->text(), u"");
        press(editor, "cb_1");
        EXPECT_EQ(takeTexts(), QStringList(u"客户资料目录已经存在相同单位名称，请勿重复添加！"_s));

        name->setFocus();
        emit name->completer()->activated(u"天宇"_s);
        EXPECT_EQ(tel->text(), u"2");
        name->setCurrentText(u"天宇分店"_s);
        press(editor, "cb_1");
    });
    press(window, "cb_5");
    EXPECT_EQ(takeTexts(), QStringList());
    EXPECT_EQ(rows(window).rowCount(), 2); // a supplier, but listed until a kind is chosen again
    EXPECT_EQ(rows(window).text(list(window)->currentRow(), u"khmc"_s), u"天宇分店");
    emit kind->activated(kind->currentIndex());
    EXPECT_EQ(rows(window).rowCount(), 1);
}

TEST_F(CatalogueTest, PricesThatNobodyTouchesKeepAllTheirPlaces)
{
    sql(u"UPDATE commod SET spjj = 33.33333"_s);
    auto *window = openWindow<w_commod>();
    whenShown<w_spmc_temp>([](w_spmc_temp *editor) { press(editor, "cb_1"); });
    press(window, "cb_7");
    EXPECT_EQ(names(u"spjj"_s, u"commod"_s), u"33.33333 33.33333");
}

TEST_F(CatalogueTest, CostPricesStayHidden)
{
    operator_rights.right_cost_price = u"Y"_s;
    const auto hidden = qScopeGuard([] { operator_rights = {}; });
    for (QWidget *window :
         {static_cast<QWidget *>(openWindow<w_commod>()), static_cast<QWidget *>(openWindow<w_spmc_modify>())})
        EXPECT_FALSE(rows(window).definition().columns[size_t(rows(window).columnOf(u"spjj"_s))].visible);
    EXPECT_TRUE(control<QLabel>(openWindowOn<w_sptm_temp>(1), "st_13")->isHidden());
    auto *window = openWindow<w_commod>();
    whenShown<w_spmc_temp>([&](w_spmc_temp *editor) {
        EXPECT_TRUE(control<QLineEdit>(editor, "sle_2")->isHidden());
        press(editor, "cb_1");
    });
    press(window, "cb_7");
    EXPECT_EQ(names(u"printf('%g', spjj)"_s, u"commod"_s), u"8 9"); // saving has kept the hidden prices
    takeTexts();
    press(window, "cb_8");
    EXPECT_EQ(takeTexts(), QStringList(u"您没有系统维护权限!"_s));
}

TEST_F(CatalogueTest, ABarcodeScannedBehindThePricesIsTheProducts)
{
    auto *window = openWindow<w_commod>();
    refused = {followProduct};
    whenShown<w_spmc_temp>([](w_spmc_temp *editor) {
        ASSERT_TRUE(QTest::qWaitForWindowActive(editor));
        control<QPushButton>(editor, "cb_1")->setFocus(); // where Enter leads from the last field
        scanText(u"6903"_s);
        scanText(u"6904"_s, Qt::Key_Tab); // Tab leads back to the button
        scanText(u"6905"_s);
        press(editor, "cb_1");
    });
    press(window, "cb_7");
    EXPECT_EQ(names(u"sptm"_s, u"commod_sptm"_s), u"6901 6902 6903 6904 6905");
}
