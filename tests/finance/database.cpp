#include "finance/database.h"
#include "support/fixture.h"
#include <QSettings>

using DatabaseTest = ProgramTest;

TEST_F(DatabaseTest, AConnectionThatIsNotOursIsRefusedWithTheReason)
{
    SQLCA.disconnect();
    EXPECT_TRUE(connectDatabase());
    SQLCA.disconnect();

    QSettings settings(QSettings::IniFormat, QSettings::UserScope, u"quorvast"_s, u"quorvast"_s);
    settings.setValue("database_password", u"x;Database=/tmp/other.db"_s); // would lead elsewhere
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
