#include "system/w_system.h"
#include "support/fixture.h"
#include <QDir>
#include <QPushButton>
#include <QSettings>
#include <QTest>

using Contents = std::map<QString, QStringList>; // by table, a text for each row

struct InitialisationTest : ProgramTest {
    const QString everything = u"初始化全部数据选 [ 是 ]；仅保留基本资料（客户资料、商品目录等）选 [ 否 ]。"_s;
    const QStringList operators{u"emp"_s, u"emp_right"_s},
        catalogues{u"clientml"_s,   u"commod"_s,     u"commod_sptm"_s,  u"stock_ggdw"_s,
                   u"stock_mdmc"_s, u"stock_spys"_s, u"spbh_register"_s};
    const Contents atFirst = contents();

    static QStringList columns(const QString &table)
    {
        return SQLCA.selectTexts(u"SELECT name FROM pragma_table_info(?) WHERE name <> 'id'"_s, table);
    }
    static Contents contents()
    {
        Contents found;
        for (const QString &table : SQLCA.selectTexts(u"SELECT name FROM main.sqlite_schema WHERE type = 'table'"_s))
            found[table] = SQLCA.selectTexts(
                u"SELECT quote(%1) FROM %2"_s.arg(columns(table).join(u") || ' ' || quote("_s), table));
        return found;
    }

    /** Adds a row to each table; in a register, changes the numbers instead. */
    InitialisationTest()
    {
        QSettings(QSettings::IniFormat, QSettings::UserScope, u"quorvast"_s, u"quorvast"_s)
            .setValue("backup_folder", folder + u"/backups"_s);
        for (const auto &[table, rows] : atFirst) {
            const QStringList names = columns(table);
            if (table.endsWith(u"_register"_s))
                sql(u"UPDATE %1 SET %2 = '7'"_s.arg(table, names.join(u" = '7', "_s)));
            else
                sql(u"INSERT INTO %1 (%2) VALUES ('7'%3)"_s.arg(table, names.join(u','),
                                                                u", '7'"_s.repeated(names.size() - 1)));
        }
    }
    void initialise() { QTest::mouseClick(control<QPushButton>(openWindow<w_system>(), "cb_2"), Qt::LeftButton); }
    int backups() const { return int(QDir(folder + u"/backups"_s).entryList(QDir::Files).size()); }
};

TEST_F(InitialisationTest, LeavesWhatANewDatabaseHoldsAndWhatIsToStay)
{
    const Contents filled = contents();
    const auto expected = [&](const QStringList &kept) {
        Contents left = atFirst;
        for (const QString &table : kept)
            left[table] = filled.at(table);
        return left;
    };
    refused = {everything};
    initialise();
    EXPECT_EQ(contents(), expected(operators + catalogues));
    EXPECT_EQ(backups(), 1);
    refused = {};
    initialise();
    EXPECT_EQ(contents(), expected(operators));
    EXPECT_EQ(takeTexts().last(), u"请关闭软件重新登录！"_s);
}

TEST_F(InitialisationTest, ClearsNothingWhenItIsRefusedOrFails)
{
    const Contents filled = contents();
    refused = {u"初始化操作将会清除数据库中所有数据，是否继续?"_s};
    initialise();
    EXPECT_EQ(takeTexts().size(), 1);
    EXPECT_EQ(backups(), 0);
    refused = {};

    sql(u"CREATE TRIGGER failure BEFORE DELETE ON stock_spys BEGIN SELECT RAISE(ABORT, '磁盘已满'); END"_s);
    initialise();
    EXPECT_TRUE(takeTexts().last().contains(u"磁盘已满"_s));
    sql(u"DROP TRIGGER failure"_s);

    QSettings(QSettings::IniFormat, QSettings::UserScope, u"quorvast"_s, u"quorvast"_s)
        .setValue("backup_folder", u"/dev/null"_s);
    initialise();
    EXPECT_TRUE(takeTexts().last().startsWith(u"备份失败!"_s));
    EXPECT_EQ(contents(), filled);
}
