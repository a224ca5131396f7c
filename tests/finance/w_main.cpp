#include "finance/w_main.h"
#include "finance/w_help.h"
#include "runtime/clock.h"
#include "support/fixture.h"
#include <QAbstractButton>
#include <QDir>
#include <QMenuBar>
#include <QSettings>
#include <QTest>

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

    (new w_main)->close(); // the same second: the first copy stays as it is
    ASSERT_EQ(messages.size(), 2);
    EXPECT_TRUE(messages[1].text.startsWith(u"备份失败!"_s));
    EXPECT_THAT(backups.entryList(QDir::Files), ElementsAre(u"quorvast-20240307-130506.db"));
    EXPECT_EQ(QFileInfo(file).lastModified(), written);
}
