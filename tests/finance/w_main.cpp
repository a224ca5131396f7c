#include "finance/w_main.h"
#include "finance/operator.h"
#include "finance/w_help.h"
#include "runtime/clock.h"
#include "support/lists.h"
#include "trading/w_ware_sales.h"
#include <QAbstractButton>
#include <QDir>
#include <QMenuBar>
#include <QSettings>
#include <QTest>
#include <QThread>
#include <QWindow>

using testing::ElementsAre;

struct MainWindowTest : ProgramTest {
    QPointer<w_main> frame = new w_main;
    const QString question = u"如果您刚刚重新安装完软件还没有恢复备份数据，请不要进行备份操作！！\r是否开始备份？"_s;

    MainWindowTest() { frame->show(); }
    static QStringList captions(const QMenu *menu)
    {
        QStringList found;
        for (const QAction *action : menu->actions())
            found << (action->isSeparator() ? u"-"_s : action->text());
        return found;
    }
};

TEST_F(MainWindowTest, TheMenuReadsAsItsTable)
{
    const QList<QAction *> menus = frame->menuBar()->actions();
    ASSERT_EQ(menus.size(), 5);
    EXPECT_THAT(captions(menus[0]->menu()), ElementsAre(u"期初建账", u"基本资料", u"系统维护", u"-", u"退出"));
    EXPECT_THAT(captions(menus[1]->menu()->actions().at(5)->menu()),
                ElementsAre(u"进货明细表（供货商）", u"进货明细表（商品名称）", u"-", u"退货明细表（供货商）",
                            u"退货明细表（商品名称）"));
}

TEST_F(MainWindowTest, TilesAreReachedAndOpenedByKeyboard)
{
    frame->activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(frame));
    control<QAbstractButton>(frame, "p_10")->setFocus();
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Left);
    EXPECT_EQ(QApplication::focusWidget()->objectName(), u"p_9");
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
    EXPECT_TRUE(openedWindow(u"w_help"_s));
}

TEST_F(MainWindowTest, TheOperatorGoesOnInTheWindowThatHeUsedLast)
{
    QWidget *help = openWindow<w_help>(), *sale = openWindow<w_ware_sales>();
    for (QWidget *last : {sale, help}) {
        ASSERT_TRUE(bringToFront(last));
        QDialog question;
        QHideEvent closed;
        QCoreApplication::sendEvent(&question, &closed); // as when a BusyMessage closes, which never has the keyboard
        ASSERT_TRUE(bringToFront(frame));
        QTest::qWait(1);
        EXPECT_TRUE(frame->isActiveWindow()); // the operator has activated it himself
        // A question closes, and the desktop has activated the main window instead of the one that was used last.
        QCoreApplication::sendEvent(&question, &closed);
        QThread::msleep(600); // the program is busy for longer than afterWindowClosed() waits
        EXPECT_TRUE(QTest::qWaitFor([last] { return last->isActiveWindow(); }));
        last->close();
    }
}

TEST_F(MainWindowTest, EachOfTwoQuestionsLeadsBack)
{
    QWidget *help = openWindow<w_help>();
    ASSERT_TRUE(bringToFront(help));
    QApplication::setActiveWindow(nullptr); // the questions have the keyboard
    QDialog question;
    QHideEvent closed;
    QCoreApplication::sendEvent(&question, &closed);
    QTest::qWait(300);
    QCoreApplication::sendEvent(&question, &closed);
    QThread::msleep(300);
    QCoreApplication::processEvents();    // afterWindowClosed() still waits because of the second question
    QApplication::setActiveWindow(frame); // as some desktops do when a question closes
    EXPECT_TRUE(QTest::qWaitFor([help] { return help->isActiveWindow(); }));
}

TEST_F(MainWindowTest, ADoubleClickLeavesTheKeyboardToTheWindowThatItsFirstHalfLeadsTo)
{
    QWidget *sale = openWindow<w_ware_sales>();
    const auto firstClickOn = [](QWidget *window) {
        QTest::mouseClick(window->windowHandle(), Qt::LeftButton, {}, {1, 1});
    };
    const auto afterSecondClick = [this] { // which hits the main window beside the others
        EXPECT_TRUE(bringToFront(frame));
        QMouseEvent second(QEvent::MouseButtonDblClick, {1, 1}, frame->mapToGlobal(QPointF(1, 1)), Qt::LeftButton,
                           Qt::LeftButton, {});
        QCoreApplication::sendEvent(frame, &second);
        QTest::qWait(1);
        return QApplication::activeWindow();
    };
    firstClickOn(sale);
    EXPECT_EQ(afterSecondClick(), frame);
    firstClickOn(sale);
    QWidget *help = openWindow<w_help>();
    EXPECT_EQ(afterSecondClick(), help);
    firstClickOn(help);
    help->close();
    EXPECT_TRUE(bringToFront(sale)); // the desktop does this
    EXPECT_EQ(afterSecondClick(), sale);
    firstClickOn(sale);
    openWindow<w_ware_sales>(); // is open already
    EXPECT_EQ(afterSecondClick(), sale);
}

TEST_F(MainWindowTest, WhoComesToItLaterStays)
{
    ASSERT_TRUE(bringToFront(openWindow<w_help>()));
    QApplication::setActiveWindow(nullptr); // another program is in front when a long query ends
    QDialog wait;
    QHideEvent closed;
    QCoreApplication::sendEvent(&wait, &closed);
    for (int timer = 0; timer < 2; ++timer) {
        QThread::msleep(300);
        QCoreApplication::processEvents();
    }
    ASSERT_TRUE(bringToFront(frame));
    QTest::qWait(1);
    EXPECT_TRUE(frame->isActiveWindow()); // otherwise the operator's click on it would be lost
}

TEST_F(MainWindowTest, ClosingItClosesAllAndOffersABackup)
{
    openWindow<w_help>();
    refused = {question};
    control<QAbstractButton>(frame, "p_11")->click();
    QTest::qWait(1);
    EXPECT_FALSE(frame);
    EXPECT_FALSE(openedWindow(u"w_help"_s));
    EXPECT_THAT(takeTexts(), ElementsAre(question));
}

TEST_F(MainWindowTest, ABackupIsAWholeNewFileOrNone)
{
    const QDir backups(folder + u"/copies, and 'more'"_s);
    QSettings(QSettings::IniFormat, QSettings::UserScope, u"quorvast"_s, u"quorvast"_s)
        .setValue("backup_folder", backups.path());
    currentDateTime = [] { return QDateTime({2024, 3, 7}, {13, 5, 6}); };
    const QString file = backups.filePath(u"quorvast-20240307-130506.db"_s);

    frame->close();
    EXPECT_THAT(takeTexts(), ElementsAre(question, u"数据已备份到：\r"_s + file));
    EXPECT_EQ(QFile::permissions(file) & (QFile::ReadGroup | QFile::ReadOther), QFile::Permissions());
    const QDateTime written = QFileInfo(file).lastModified();

    // An unfinished copy is removed after an hour: a killed program has left it. A younger one may still be written.
    const QStringList remains{backups.filePath(u"quorvast-abc.part"_s), backups.filePath(u"quorvast-def.part"_s)};
    for (const QString &part : remains)
        EXPECT_TRUE(QFile(part).open(QFile::WriteOnly));
    QFile killed(remains[0]);
    EXPECT_TRUE(killed.open(QFile::ReadWrite) &&
                killed.setFileTime(written.addSecs(-7200), QFile::FileModificationTime));
    killed.close();
    (new w_main)->close(); // a second backup in the same second
    EXPECT_THAT(backups.entryList(QDir::Files),
                ElementsAre(u"quorvast-20240307-130506.db", u"quorvast-20240307-130507.db", u"quorvast-def.part"));
    EXPECT_EQ(QFileInfo(file).lastModified(), written);
}

TEST_F(MainWindowTest, WithoutItsBackupTheProgramStays)
{
    QSettings(QSettings::IniFormat, QSettings::UserScope, u"quorvast"_s, u"quorvast"_s)
        .setValue("backup_folder", u"/dev/null"_s);
    EXPECT_FALSE(frame->close());
    EXPECT_TRUE(frame->isVisible());
    EXPECT_TRUE(takeTexts().last().startsWith(u"备份失败!"_s));
    refused = {question};
    EXPECT_TRUE(frame->close());
}

TEST_F(MainWindowTest, ItsWindowsStayAboveItAndFitASmallScreen)
{
    operator_rights = rightsOf(u"系统管理员"_s);
    const QSize room(960, 500); // on a small screen, below a title bar
    EXPECT_EQ(frame->minimumSizeHint().boundedTo(room), frame->minimumSizeHint());
    for (QAction *action : frame->findChildren<QAction *>()) {
        if (!action->isEnabled() || action->menu() || action->text() == u"退出")
            continue;
        const auto look = [&](QWidget *window) {
            EXPECT_EQ(window->windowHandle()->transientParent(), frame->windowHandle()) << action->text().toStdString();
            EXPECT_EQ(window->minimumSizeHint().boundedTo(room), window->minimumSizeHint())
                << action->text().toStdString();
            window->close();
            window->hide(); // also a window that refuses to close without an answer
        };
        frame->activateWindow();
        ASSERT_TRUE(QTest::qWaitForWindowActive(frame));
        QTimer::singleShot(0, frame, [&] {
            QWidget *popup = QApplication::activeModalWidget();
            if (popup && !popup->testAttribute(Qt::WA_DontShowOnScreen)) // as that of a BusyMessage
                look(popup);
        });
        action->trigger();
        QCoreApplication::processEvents();
        for (QWidget *window : QApplication::topLevelWidgets())
            if (window != frame && window->isVisible())
                look(window);
    }
}
