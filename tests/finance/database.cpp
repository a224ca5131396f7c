#include "finance/database.h"
#include "support/fixture.h"
#include <QProcess>
#include <QSettings>

using DatabaseTest = ProgramTest;

TEST_F(DatabaseTest, AConnectionThatIsNotOursIsRefusedWithTheReason)
{
    SQLCA.disconnect();
    EXPECT_TRUE(connectDatabase());
    SQLCA.disconnect();

    QSettings settings(QSettings::IniFormat, QSettings::UserScope, u"quorvast"_s, u"quorvast"_s);
    settings.setValue("database_password", u"x;Database=/tmp/other.db"_s); // would open another database
    settings.sync();
    EXPECT_FALSE(connectDatabase());
    settings.setValue("database_password", u"a,b"_s);
    settings.sync();
    EXPECT_TRUE(connectDatabase());
    sql(u"ALTER TABLE emp RENAME TO elsewhere"_s);
    SQLCA.disconnect();
    EXPECT_FALSE(connectDatabase());
    ASSERT_EQ(messages.size(), 2);
    EXPECT_EQ(messages[0].title, u"不能连接数据库");
    EXPECT_FALSE(messages[0].text.contains(u"other.db"_s));
    EXPECT_TRUE(messages[1].text.contains(u"no such table"_s));
}

TEST_F(DatabaseTest, OlderBooksGetTheIndexesOfNewOnes)
{
    const auto indexes = [] {
        return SQLCA.selectTexts(u"SELECT sql FROM sqlite_schema WHERE type = 'index' AND sql <> '' ORDER BY name"_s);
    };
    const QStringList ofNew = indexes(), ofOld{u"CREATE INDEX ix_one ON emp (empname)"_s,
                                               u"CREATE INDEX ix_ware_stock_spmc ON ware_stock (spmc)"_s};
    for (const QString &name :
         SQLCA.selectTexts(u"SELECT name FROM sqlite_schema WHERE type = 'index' AND sql <> ''"_s))
        sql("DROP INDEX "_L1 + name);
    for (const QString &index : ofOld)
        sql(index);

    const struct {
        const char *books;
        QString before;
        QStringList after;
    } cases[] = {
        {"of a later version", u"DROP INDEX IF EXISTS none; PRAGMA user_version = 1000"_s, ofOld},
        {"with something in the way", u"CREATE TABLE ix_ware_stock_rq (name); PRAGMA user_version = 0"_s, ofOld},
        {"of an earlier version", u"DROP TABLE ix_ware_stock_rq"_s, ofNew},
    };
    for (const auto &[books, before, after] : cases) {
        sql(before);
        SQLCA.disconnect();
        EXPECT_TRUE(connectDatabase()) << books;
        EXPECT_EQ(indexes(), after) << books;
    }
    EXPECT_TRUE(messages.empty());
}

TEST_F(DatabaseTest, NobodyElseReadsTheDataSource)
{
    EXPECT_EQ(QFile::permissions(qEnvironmentVariable("ODBCINI")) & (QFile::ReadGroup | QFile::ReadOther),
              QFile::Permissions());
}

TEST_F(DatabaseTest, WhatIsInTheWayIsToldWithTheNameOfTheFile)
{
    const QString file = SQLCA.selectValue<QString>(u"SELECT file FROM pragma_database_list"_s);
    SQLCA.disconnect();
    SQLCA.connect(u"DSN=quorvast;Timeout=1"_s);
    QProcess other;
    other.start(u"sqlite3"_s, {file});
    other.write("BEGIN IMMEDIATE; SELECT 1;\n");
    EXPECT_TRUE(other.waitForReadyRead());
    const auto obstacle = [] {
        try {
            sql(u"UPDATE emp SET emppass = hex(zeroblob(999999))"_s);
        } catch (const Obstacle &error) {
            return error.text();
        }
        return QString();
    };
    EXPECT_EQ(obstacle(), u"数据库正被另一个程序占用，请稍后再试：\r"_s + file);
    other.closeWriteChannel();
    EXPECT_TRUE(other.waitForFinished());

    SQLCA.selectValue<int>(u"PRAGMA max_page_count = 1"_s); // the file can't grow, as on a full disk
    EXPECT_EQ(obstacle(), u"磁盘空间已满，数据库无法写入：\r"_s + file);

    SQLCA.disconnect();
    EXPECT_TRUE(QFile::remove(file));
    EXPECT_FALSE(connectDatabase());
    EXPECT_EQ(takeTexts(), QStringList(u"找不到数据库文件，或没有打开它的权限：\r"_s + file));
}
