#include "finance/window_parm.h"
#include "support/fixture.h"
#include "support/lists.h"
#include "temp/popup_opener.h"
#include "temp/w_commod_cbjchoose.h"
#include "temp/w_commod_lsjchoose.h"
#include "temp/w_gysml_find.h"
#include "temp/w_sptm_query.h"
#include "temp/w_ware_stock_spmc_find.h"
#include "temp/w_ware_stock_sptm_find.h"
#include <QLineEdit>
#include <QPushButton>

/** Writes down what pop-ups hand over. */
struct Opener : Window, PopupOpener {
    Opener()
    {
        setObjectName(u"w_opener"_s);
        show();
    }

    QStringList taken;
    bool serves = true;

    bool take(const QString &how, const QStringList &what)
    {
        if (serves)
            taken << how + u'|' + what.join(u'|');
        return serves;
    }
    static QStringList parts(const ChosenProduct &p)
    {
        return {p.spmc,
                p.spbh,
                p.ggxh,
                p.spdw,
                p.spys,
                p.spjj ? p.spjj->toString() : u"-"_s,
                p.spsj1 ? p.spsj1->toString() : u"-"_s,
                p.sptm};
    }
    bool takeProduct(const ChosenProduct &p) override { return take(u"picked"_s, parts(p)); }
    bool takeScannedProduct(const ChosenProduct &p) override { return take(u"scanned"_s, parts(p)); }
    bool takeBarcode(const QString &sptm) override { return take(u"barcode"_s, {sptm}); }
    bool takeSalePrice(Decimal price) override { return take(u"sale price"_s, {price.toString()}); }
    bool takeCostPrice(Decimal price) override { return take(u"cost price"_s, {price.toString()}); }
    bool takeParty(const QString &khmc) override { return take(u"party"_s, {khmc}); }
};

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

    /** Opens a list as the opener does, types into it, presses keys; what the opener got, and whether it closed. */
    template <class W> QString choose(const QString &keyword, const QString &typed, std::vector<Qt::Key> keys)
    {
        opener.taken.clear();
        window_parm.keyword = keyword;
        QString left = u"closed"_s;
        whenShown<W>([&](W *list) {
            QPointer<W> watched = list;
            EXPECT_TRUE(QTest::qWaitForWindowActive(list));
            typeText(typed);
            for (Qt::Key key : keys)
                if (watched->isVisible())
                    pressKey(key);
            if (watched->isVisible()) {
                left = u"open"_s;
                pressKey(Qt::Key_Escape);
            }
        });
        runPopup<W>(u"w_opener"_s);
        return (opener.taken << left).join(u' ');
    }

    Opener opener;
};

TEST_F(PopupTest, ListsHandOverTheChosenRow)
{
    const auto enter = Qt::Key_Return, down = Qt::Key_Down;
    // products: found anywhere in the name
    const QString water = u"picked|矿泉水|A1|500ml|瓶|蓝|7|12.5| closed"_s;
    EXPECT_EQ(choose<w_ware_stock_spmc_find>(u"%水%"_s, {}, {down, enter}), water);
    EXPECT_EQ(choose<w_ware_stock_spmc_find>(u"%茶%"_s, u"泉"_s, {enter}), water);
    EXPECT_EQ(choose<w_ware_stock_spmc_find>(u"%水%"_s, u"O'Neil 100% <b>"_s, {enter}),
              u"picked|O'Neil 100% <b>水</b>|A1|500ml|瓶|蓝|8|12.5| closed");
    EXPECT_EQ(choose<w_ware_stock_spmc_find>(u"%水%"_s, u"无"_s, {enter}), u"open");
    EXPECT_EQ(choose<w_ware_stock_spmc_find>(u"%茶%"_s, u"泉"_s, {Qt::Key_Backspace, enter}),
              u"picked|绿茶|A1|500ml|瓶|蓝|9|12.5| closed"); // an empty field shows the opener's keyword again

    // parties: the opener's keyword anywhere, one typed here at the beginning
    EXPECT_EQ(choose<w_gysml_find>(u"%华%"_s, {}, {down, enter}), u"party|大华商店 closed");
    EXPECT_EQ(choose<w_gysml_find>(u"%华%"_s, u"华"_s, {enter}), u"party|华联 closed");
    EXPECT_EQ(choose<w_gysml_find>(u"%50%%"_s, {}, {enter}), u"party|<i>O'Neil</i> 50% closed");

    // what belongs to the product of a line
    EXPECT_EQ(choose<w_ware_stock_sptm_find>(u"矿泉水"_s, {}, {down, enter}), u"barcode|6902 closed");
    EXPECT_EQ(choose<w_ware_stock_sptm_find>(u"绿茶"_s, {}, {enter}), u"open");
    EXPECT_EQ(choose<w_commod_lsjchoose>(u"矿泉水"_s, {}, {down, enter}), u"sale price|11 closed");
    EXPECT_EQ(choose<w_commod_lsjchoose>(u"O'Neil 100% <b>水</b>"_s, {}, {down, enter}), u"sale price|0 closed");
    EXPECT_EQ(choose<w_commod_cbjchoose>(u"矿泉水"_s, {}, {enter}), u"cost price|7 closed"); // the latest purchase
    EXPECT_EQ(takeTexts(), QStringList());
}

TEST_F(PopupTest, PriceListsWithoutRowsSaySoAndDoNotOpen)
{
    window_parm.keyword = u"没有"_s;
    runPopup<w_commod_lsjchoose>(u"w_opener"_s);
    runPopup<w_commod_cbjchoose>(u"w_opener"_s);
    EXPECT_EQ(takeTexts(),
              QStringList({u"商品目录中没有找到符合条件的商品信息！"_s, u"没有找到符合条件的进货记录！"_s}));
}

TEST_F(PopupTest, NothingIsHandedToAnOpenerThatHasGoneOrIsNotServed)
{
    opener.serves = false;
    EXPECT_EQ(choose<w_gysml_find>(u"%华%"_s, {}, {Qt::Key_Return}), u"open");
    EXPECT_EQ(choose<w_commod_lsjchoose>(u"矿泉水"_s, {}, {Qt::Key_Return}), u"closed");
    opener.serves = true;
    opener.hide();
    EXPECT_EQ(choose<w_gysml_find>(u"%华%"_s, {}, {Qt::Key_Return}), u"open");
    EXPECT_EQ(choose<w_commod_lsjchoose>(u"矿泉水"_s, {}, {Qt::Key_Return}), u"closed");
}

TEST_F(PopupTest, EachBarcodeBecomesALine)
{
    whenShown<w_sptm_query>([this](w_sptm_query *window) {
        EXPECT_TRUE(QTest::qWaitForWindowActive(window));
        auto *sle_1 = control<QLineEdit>(window, "sle_1");
        const auto scan = [&](const char *sptm) {
            typeText(QLatin1String(sptm));
            pressKey(Qt::Key_Return);
            return (std::exchange(opener.taken, {}) + takeTexts()).join(u' ');
        };
        const QString water = u"scanned|矿泉水|A1|500ml|瓶|蓝|7|12.5|6901"_s;
        EXPECT_EQ(scan("6901"), water);
        EXPECT_EQ(scan("6901"), water); // twice is two lines
        EXPECT_EQ(scan(""), u"");
        EXPECT_EQ(scan("123"),
                  u"scanned||||||-|-| 没有找到符合条形码的商品信息！"); // an empty line, to be filled by hand
        EXPECT_EQ(sle_1->text(), u"123");
        EXPECT_EQ(scan("6901"), water); // takes the place of the unknown one

        const auto notices = std::exchange(answerMessages, nullptr);
        whenShown<QMessageBox>([](QMessageBox *notice) { // the scanner goes on while the notice is open
            for (char key : std::string("6901\r"))
                QTest::keyPress(notice->windowHandle(), key);
        });
        EXPECT_EQ(scan("123"), u"scanned||||||-|-| "_s + water);
        answerMessages = notices;
        window->activateWindow(); // as a window manager does when a notice has gone
        EXPECT_TRUE(QTest::qWaitForWindowActive(window));

        typeText(u"69"_s);
        QTest::mouseClick(control<QPushButton>(window, "cb_1"), Qt::LeftButton); // half a barcode adds nothing
    });
    runPopup<w_sptm_query>(u"w_opener"_s);
    EXPECT_EQ(opener.taken + takeTexts(), QStringList());
}
