#include "support/fixture.h"
#include "support/lists.h"
#include <QClipboard>
#include <QComboBox>
#include <QDialog>
#include <QHeaderView>
#include <QLineEdit>
#include <QPushButton>
#include <QScrollBar>
#include <QTableView>

/** An editable list of goods. `heard` holds the signals that it has sent: "changed 0 spmc", "tab". */
struct ListTest : testing::Test {
    DataWindow list;
    QStringList heard;

    ListTest()
    {
        list.setDefinition(Definition::parse(R"toml(
            key = ["idbh"]
            columns = [
              { name = "idbh", type = "long" },
              { name = "spmc", type = "char(20)",   heading = "商品名称", width = 140, tab = 10 },
              { name = "spdw", type = "char(8)",    heading = "单位",     width = 60,  tab = 30, edit = { style = "ddlb", values = [["box", "盒"], ["piece", "件"]] } },
              { name = "xssl", type = "decimal(2)", heading = "数量",     width = 80,  tab = 20 },
              { name = "rq",   type = "date",       heading = "日期",     width = 90,  tab = 40 },
              { name = "zt",   type = "char(1)",    heading = "含税",     width = 40,  tab = 50, edit = { style = "checkbox", on = "Y", off = "N" } },
              { name = "xsje", type = "decimal(2)", heading = "金额",     width = 90 },
            ])toml",
                                             u"goods"_s));
        for (int row = 0; row < 3; ++row)
            list.store().insertRow();
        connect(&DataWindow::itemChanged, "changed");
        connect(&DataWindow::enterPressed, "enter");
        connect(&DataWindow::clicked, "clicked");
        connect(&DataWindow::doubleClicked, "doubleClicked");
        QObject::connect(&list, &DataWindow::newRowWanted, [this] { heard << u"tab"_s; });
        list.resize(700, 300);
        list.show();
        list.setFocus();
        list.activateWindow();
        (void)QTest::qWaitForWindowActive(&list);
    }

    template <class Signal> void connect(Signal signal, const char *name)
    {
        QObject::connect(&list, signal, [this, name](int row, const QString &column) {
            heard << u"%1 %2 %3"_s.arg(QLatin1String(name)).arg(row).arg(column);
        });
    }
    void hold(Qt::Key key)
    {
        QKeyEvent repeated(QEvent::KeyPress, key, {}, {}, true);
        QCoreApplication::sendEvent(QApplication::focusWidget(), &repeated);
    }
    QStringList takeHeard() { return std::exchange(heard, {}); }
    QString shown(int row, const QString &column)
    {
        return list.store().index(row, list.store().definition().column(column)).data().toString();
    }
};

TEST_F(ListTest, StoresAnEditBeforeItTellsAndTellsBeforeItReportsTheKey)
{
    QObject::connect(&list, &DataWindow::itemChanged, [&](int row, const QString &column) {
        heard.last() += u' ' + list.store().text(row, column);
        list.acceptText(); // finds nothing left to store
        list.store().setItem(row, u"xsje"_s, Decimal(5));
    });
    for (Qt::Key key : {Qt::Key_A, Qt::Key_P, Qt::Key_P})
        pressKey(key);
    EXPECT_EQ(takeHeard(), QStringList());
    pressKey(Qt::Key_Return);
    EXPECT_EQ(takeHeard(), QStringList({u"changed 0 spmc app"_s, u"enter 0 spmc"_s}));

    typeText(u"苹果"_s);
    pressKey(Qt::Key_Tab);
    hold(Qt::Key_Tab);
    EXPECT_EQ(takeHeard(), QStringList({u"changed 0 spmc 苹果"_s, u"tab"_s}));
    EXPECT_TRUE(list.isAncestorOf(QApplication::focusWidget()));

    typeText(u"梨"_s);
    clickCell(&list, 1, u"spdw"_s);
    EXPECT_EQ(takeHeard(), QStringList({u"changed 0 spmc 梨"_s, u"clicked 1 spdw"_s}));
    EXPECT_EQ(list.currentRow(), 1);
    EXPECT_EQ(list.currentColumn(), u"spdw");
}

TEST_F(ListTest, EachKindOfCellTakesWhatBelongsThere)
{
    struct {
        const char *column;
        const char16_t *typed, *shown;
    } const cases[] = {
        {"spmc", u"O'Neil \"100%\"", u"O'Neil \"100%\""},
        {"xssl", u"12.50", u"12.5"},
        {"xssl", u"abc", u"12.5"},
        {"xssl", u"１３。５", u"13.5"},
        {"xssl", u"１，２００", u"1200"},
        {"xssl", u"", u""},
        {"spdw", u"盒", u"盒"},
        {"spdw", u"袋", u"袋"},
        {"spdw", u"p", u"p"},
    };
    for (const auto &[column, typed, shown] : cases) {
        list.setCurrent(0, QLatin1String(column));
        if (*typed) {
            typeText(QString::fromUtf16(typed));
        } else {
            pressKey(Qt::Key_F2);
            pressKey(Qt::Key_Delete);
        }
        pressKey(Qt::Key_Return);
        EXPECT_EQ(this->shown(0, QLatin1String(column)), QString::fromUtf16(shown)) << column;
    }
    EXPECT_EQ(list.store().text(0, u"spdw"_s), u"p");
    QApplication::clipboard()->setText(u"件"_s);
    for (const QString &column : {u"spmc"_s, u"spdw"_s, u"xsje"_s, u"zt"_s}) {
        list.setCurrent(0, column);
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_V, Qt::ControlModifier);
        list.acceptText();
    }
    EXPECT_EQ(shown(0, u"spmc"_s) + shown(0, u"spdw"_s) + shown(0, u"xsje"_s) + shown(0, u"zt"_s), u"件件");
    clickCell(&list, 0, u"zt"_s);
    EXPECT_EQ(list.store().text(0, u"zt"_s), u"Y");
    clickCell(&list, 0, u"zt"_s);
    EXPECT_EQ(list.store().text(0, u"zt"_s), u"N");
    EXPECT_TRUE(heard.contains(u"changed 0 zt"_s));
}

TEST_F(ListTest, NonsenseStaysInItsCellUntilItIsCorrected)
{
    answerMessages = [this](const Question &message) {
        heard << message.text;
        return true;
    };
    list.store().setItem(0, u"xssl"_s, 7);
    const QString refusal = u"“1,5”无法识别，请重新输入。"_s;
    list.setCurrent(0, u"xssl"_s);
    typeText(u"1,5"_s);
    pressKey(Qt::Key_Return);
    clickCell(&list, 1, u"spmc"_s);
    EXPECT_THROW(list.acceptText(), std::runtime_error);
    EXPECT_EQ(takeHeard(), QStringList({refusal, refusal}));
    EXPECT_EQ(list.currentColumn(), u"xssl");
    EXPECT_EQ(shown(0, u"xssl"_s), u"7");
    typeText(u"1.5"_s); // replaces the refused text
    pressKey(Qt::Key_Return);
    EXPECT_EQ(shown(0, u"xssl"_s), u"1.5");
    list.store().setItem(1, u"xssl"_s, Decimal(1) / 3); // more decimal places than may be typed
    list.setCurrent(1, u"xssl"_s);
    takeHeard();
    pressKey(Qt::Key_F2);
    pressKey(Qt::Key_Return);
    EXPECT_EQ(takeHeard(), QStringList(u"enter 1 xssl"_s));
    answerMessages = nullptr;
}

TEST_F(ListTest, KeysPressedRightAfterAClickAreTyped)
{
    list.setCurrent(0, u"spmc"_s);
    clickCell(&list, 0, u"xssl"_s);
    pressKey(Qt::Key_1);
    QTest::qWait(QApplication::doubleClickInterval() + 50); // by then the click alone would have opened the cell
    pressKey(Qt::Key_2);
    pressKey(Qt::Key_Return);
    EXPECT_EQ(shown(0, u"xssl"_s), u"12");
}

TEST_F(ListTest, AClickedCellStaysClosedIfTheOperatorHasGoneOn)
{
    QPushButton next(&list);
    next.show();
    list.setCurrent(0, u"xssl"_s);
    clickCell(&list, 0, u"xssl"_s);
    next.setFocus();
    QTest::qWait(QApplication::doubleClickInterval() + 50);
    EXPECT_TRUE(next.hasFocus());
    next.setFocusPolicy(Qt::NoFocus); // its click leaves the focus in the list
    list.setFocus();
    clickCell(&list, 0, u"xssl"_s);
    QTest::mousePress(list.windowHandle(), Qt::LeftButton, {}, next.geometry().center());
    QTest::qWait(QApplication::doubleClickInterval() + 50);
    EXPECT_TRUE(list.hasFocus());
    QTest::mouseRelease(list.windowHandle(), Qt::LeftButton, {}, next.geometry().center());
}

TEST_F(ListTest, ADateIsTypedAsItIsWrittenAndStaysEmptyWhereNobodyTypes)
{
    list.setCurrent(0, u"rq"_s);
    pressKey(Qt::Key_F2);
    clickCell(&list, 1, u"rq"_s);
    EXPECT_EQ(shown(0, u"rq"_s), u"");
    EXPECT_EQ(takeHeard(), QStringList(u"clicked 1 rq"_s));
    for (const auto &[typed, shown] : {std::pair(u"2024/3/7"_s, u"2024-03-07"_s), {u"20251130"_s, u"2025-11-30"_s}}) {
        typeText(typed);
        pressKey(Qt::Key_Return);
        EXPECT_EQ(this->shown(1, u"rq"_s), shown);
    }
}

TEST_F(ListTest, EnterPassesTheColumnsInTheirOrderAndStopsAtTheEnd)
{
    list.disconnect(); // without a listener, Enter and Tab go to the next column
    list.setColumnVisible(u"rq"_s, false);
    list.setCurrent(1, u"spmc"_s);
    QStringList passed;
    for (int i = 0; i < 8; ++i) {
        pressKey(i % 2 ? Qt::Key_Return : Qt::Key_Tab);
        passed << list.currentColumn() + QString::number(list.currentRow());
    }
    EXPECT_EQ(passed.join(u' '), u"xssl1 spdw1 zt1 spmc2 xssl2 spdw2 zt2 zt2");
    EXPECT_EQ(list.store().rowCount(), 3);
    list.setCurrent(list.store().find(u"spmc = '没有'"_s));
    EXPECT_EQ(list.currentRow(), 0);
    list.setColumnVisible(u"rq"_s, true);
    EXPECT_EQ(list.store().definition().item(u"rq"_s)->width.value, 90);

    list.setCurrent(1, u"spmc"_s);
    hold(Qt::Key_Return);
    EXPECT_EQ(list.currentColumn(), u"spmc");
}

TEST_F(ListTest, WhoeverHearsOfAnEditMayDeleteItsRow)
{
    QObject::connect(&list, &DataWindow::itemChanged, [&](int row) { list.store().deleteRow(row); });
    const std::function<void()> ways[] = {
        [&] { pressKey(Qt::Key_Return); },
        [&] { pressKey(Qt::Key_Down); },
        [&] { clickCell(&list, list.store().rowCount() - 1, u"xssl"_s); },
        [&] { list.setCurrent(0, u"xssl"_s); },
    };
    for (const auto &leave : ways) {
        while (list.store().rowCount() < 3)
            list.store().insertRow();
        list.setCurrent(2, u"spmc"_s);
        typeText(u"梨"_s);
        leave();
        EXPECT_EQ(list.store().rowCount(), 2);
        EXPECT_GE(list.currentRow(), 0);
    }
}

TEST_F(ListTest, ReadAgainItsRowsStayUnderThePointer)
{
    const auto read = [this](int first) {
        std::vector<std::vector<Value>> numbered;
        for (int idbh = first; idbh < 100; ++idbh)
            numbered.push_back({idbh, {}, {}, {}, {}, {}, {}});
        list.store().setRows(numbered);
    };
    read(0);
    list.setCurrent(1);
    auto *view = static_cast<QTableView *>(list.focusProxy());
    view->verticalScrollBar()->setValue(view->verticalScrollBar()->maximum() / 2); // away from the current row
    const auto pointedAt = [&] { return list.store().number(view->indexAt({5, 50}).row(), u"idbh"_s); };
    const auto before = pointedAt();
    for (int first : {0, -3}) { // -3: three rows have been added above
        list.refreshWith([&] { read(first); });
        EXPECT_EQ(pointedAt(), before);
        EXPECT_EQ(list.currentRow(), 1 - first);
    }
}

TEST_F(ListTest, WhoeverHearsOfNewRowsMayFailToReadMore)
{
    QObject::connect(&list, &DataWindow::currentRowChanged,
                     [] { throw SqlError(u"database disk image is malformed"_s); });
    EXPECT_THROW(list.store().setRows({{1, {}, {}, {}, {}, {}, {}}}), SqlError);
    EXPECT_EQ(list.store().rowCount(), 1);
}

TEST_F(ListTest, AnEmptyListTakesAnyKey)
{
    list.store().reset();
    for (Qt::Key key : {Qt::Key_Return, Qt::Key_Tab, Qt::Key_Down, Qt::Key_Space, Qt::Key_F2, Qt::Key_A, Qt::Key_C})
        QTest::keyClick(QApplication::focusWidget(), key, key == Qt::Key_C ? Qt::ControlModifier : Qt::NoModifier);
    EXPECT_EQ(list.currentRow(), -1);
    EXPECT_EQ(takeHeard(), QStringList({u"tab"_s, u"tab"_s})); // from Tab, and from the letter, which needs a row
}

TEST_F(ListTest, WordsAreComposedInACellThatNobodyHasOpened)
{
    list.setCurrent(0, u"spdw"_s);
    composeText(u"he"_s, u"盒"_s);
    ASSERT_TRUE(QApplication::activePopupWidget()); // the list of values that contain 盒
    composeText(u"zi"_s, u"子"_s);
    list.acceptText();
    EXPECT_EQ(shown(0, u"spdw"_s), u"盒子");

    list.store().reset();
    QObject::connect(&list, &DataWindow::newRowWanted, &list,
                     [this] { list.setCurrent(list.store().insertRow(), u"spmc"_s); });
    composeText(u"cha"_s, u"茶"_s); // begins the first row of an empty list
    list.acceptText();
    EXPECT_EQ(shown(0, u"spmc"_s), u"茶");
}

TEST_F(ListTest, AWordStaysInItsRow)
{
    list.store().setItem(0, u"spdw"_s, u"box"_s);
    list.setCurrent(2, u"spdw"_s);
    composeText(u"he"_s, u"盒"_s);
    QInputMethodEvent again;
    again.setCommitString(u"盒"_s); // some input methods repeat the word when the focus goes from the list to its cell
    QCoreApplication::sendEvent(list.focusProxy(), &again);
    EXPECT_EQ(list.currentRow(), 2);
}

TEST_F(ListTest, ANumberIsKeptWhereAWordIsBegun)
{
    list.store().setItem(0, u"xssl"_s, Decimal(2));
    list.setCurrent(0, u"xssl"_s);
    for (int i = 0; i < 2; ++i) { // before the cell is edited, then while it is
        QInputMethodQueryEvent accepts(Qt::ImEnabled);
        QCoreApplication::sendEvent(QGuiApplication::focusObject(), &accepts);
        EXPECT_FALSE(accepts.value(Qt::ImEnabled).toBool());
        pressKey(Qt::Key_Space);
    }
    pressKey(Qt::Key_Return);
    EXPECT_EQ(list.store().number(0, u"xssl"_s), Decimal(2));
}

TEST_F(ListTest, ADoubleClickMayOpenAPopupOrShowAnotherList)
{
    QObject::connect(&list, &DataWindow::doubleClicked, [&] {
        QDialog popup;
        QTimer::singleShot(0, &popup, &QDialog::close);
        popup.exec();
        list.setDefinition(Definition::parse(R"(columns = [{ name = "bh", type = "char", width = 90 }])", u"bh"_s));
        list.store().insertRow();
    });
    doubleClickCell(&list, 2, u"xssl"_s);
    EXPECT_EQ(takeHeard(), QStringList({u"clicked 2 xssl"_s, u"doubleClicked 2 xssl"_s}));
    clickCell(&list, 0, u"bh"_s);
    EXPECT_EQ(takeHeard(), QStringList(u"clicked 0 bh"_s));
}

TEST_F(ListTest, ADateIsTypedOrPickedFromTheCalendar)
{
    const auto stored = [&] { return list.store().value(0, u"rq"_s).day(); };
    list.setCurrent(0, u"rq"_s);
    typeText(u"2024/3/7"_s);
    pressKey(Qt::Key_F4);
    ASSERT_TRUE(QApplication::activePopupWidget());
    pressKey(Qt::Key_Right);
    pressKey(Qt::Key_Return);
    EXPECT_FALSE(QApplication::activePopupWidget());
    pressKey(Qt::Key_Return);
    EXPECT_EQ(stored(), QDate(2024, 3, 8));
}

TEST_F(ListTest, TheWheelScrollsAndChangesNothing)
{
    list.store().setItem(0, u"spdw"_s, u"box");
    list.setCurrent(0, u"spdw"_s);
    pressKey(Qt::Key_F2);
    QWidget *editor = QApplication::focusWidget();
    QWheelEvent wheel(editor->rect().center(), editor->mapToGlobal(editor->rect().center()), {}, {0, -120}, {}, {},
                      Qt::NoScrollPhase, false);
    QCoreApplication::sendEvent(editor, &wheel);
    list.acceptText();
    EXPECT_EQ(list.store().text(0, u"spdw"_s), u"box");
}

TEST(CellInADialog, ClosesWhileItsListOrCalendarIsOpen)
{
    QDialog dialog;
    QPushButton save(&dialog);
    DataWindow list(&dialog);
    list.setDefinition(Definition::parse(R"toml(
        columns = [
          { name = "spdw", type = "char(8)", width = 60, tab = 1, edit = { style = "ddlb", values = [["box", "盒"]] } },
          { name = "rq",   type = "date",    width = 90, tab = 2 },
        ])toml",
                                         u"goods"_s));
    list.store().insertRow();
    dialog.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&dialog));
    for (const auto &[column, opens] : {std::pair(u"spdw"_s, Qt::Key_Down), {u"rq"_s, Qt::Key_F4}}) {
        list.setFocus();
        list.setCurrent(0, column);
        pressKey(Qt::Key_F2);
        pressKey(opens);
        QWidget *popup = QApplication::activePopupWidget();
        ASSERT_TRUE(popup);
        save.setFocus();
        QApplication::setActiveWindow(popup);
        list.acceptText();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        EXPECT_FALSE(QApplication::activePopupWidget());
        dialog.activateWindow();
        ASSERT_TRUE(QTest::qWaitForWindowActive(&dialog));
    }
}

TEST(ListViewTest, ShowsNoMoreLinesThanThereAreRows)
{
    DataWindow list;
    list.setDefinition(Definition::parse(R"(columns = [{ name = "bh", type = "char", width = 90 }])", u"bh"_s));
    list.store().insertRow();
    list.store().reset();
    list.store().insertRow();
    EXPECT_EQ(static_cast<QTableView *>(list.focusProxy())->verticalHeader()->count(), 1);
}

TEST(TotalLineTest, ShowsNoTotalThatIsHidden)
{
    DataWindow list;
    list.setDefinition(Definition::parse(R"toml(
        columns = [{ name = "bh", type = "char", width = 200 }, { name = "cost", type = "number", width = 90 }]
        summary = [{ under = "bh", name = "worth", text = "", with = "cost" }])toml",
                                         u"goods"_s));
    const auto pictureWith = [&list](const QString &worth) {
        list.store().setText(u"worth"_s, worth);
        return list.grab().toImage();
    };
    EXPECT_NE(pictureWith(u"1"_s), pictureWith(u"2"_s));
    list.setColumnVisible(u"cost"_s, false);
    EXPECT_EQ(pictureWith(u"1"_s), pictureWith(u"2"_s));
}

TEST_F(ProgramTest, AWordPickedOrTypedInADropDownListIsStoredAsItsCode)
{
    DataWindow list;
    list.setDefinition(Definition::parse(R"toml(
        columns = [{ name = "bm", type = "long", width = 99, tab = 1, edit = { style = "dddw", dataobject = "dw_offer_ggdw", data = "id", display = "name" } }]
        )toml",
                                         u"staff"_s));
    DataStore *offers = list.store().offeredRows(u"bm"_s);
    offers->setDefinition(Definition::parse(
        R"(columns = [{ name = "id", type = "long" }, { name = "name", type = "char" }])", u"offers"_s));
    for (const auto &[id, name] : {std::pair(7, u"仓库"_s), {8, u"门店"_s}}) {
        const int row = offers->insertRow();
        offers->setItem(row, u"id"_s, id);
        offers->setItem(row, u"name"_s, name);
    }
    list.store().insertRow();
    list.show();
    list.setFocus();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&list));

    typeText(u"门店"_s);
    pressKey(Qt::Key_Return);
    EXPECT_EQ(list.store().number(0, u"bm"_s), Decimal(8));
    pressKey(Qt::Key_F2);
    auto *box = qobject_cast<QComboBox *>(QApplication::focusWidget());
    EXPECT_EQ(box->currentText(), u"门店");
    box->setCurrentIndex(0);
    emit box->activated(0);
    EXPECT_EQ(list.store().number(0, u"bm"_s), Decimal(7));
}
