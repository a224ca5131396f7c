#include "finance/w_password.h"
#include "finance/operator.h"
#include "finance/password.h"
#include "support/fixture.h"
#include <QComboBox>
#include <QLineEdit>

using PasswordWindowTest = ProgramTest;

TEST_F(PasswordWindowTest, StoresWhatWasTypedTwiceByWhoKnowsTheOldOne)
{
    operator_identity = {u"0000"_s, u"系统管理员"_s};
    const QString wrong = u"原有密码不正确!"_s, differ = u"新密码检验不匹配!"_s, done = u"密码修改成功!"_s;
    struct {
        QString old, first, second, told, now;
    } const steps[] = {
        {u"x"_s, u"a"_s, u"a"_s, wrong, u""_s},   {u""_s, u"Ab"_s, u"ab"_s, differ, u""_s},
        {u""_s, u"Ab"_s, u"Ab"_s, done, u"Ab"_s}, {u""_s, u"c"_s, u"c"_s, wrong, u"Ab"_s},
        {u"Ab"_s, u""_s, u""_s, done, u""_s},
    };
    for (const auto &[old, first, second, told, now] : steps) {
        auto *window = openWindow<w_password>();
        control<QLineEdit>(window, "sle_1")->setText(old);
        control<QLineEdit>(window, "sle_2")->setText(first);
        control<QLineEdit>(window, "sle_3")->setText(second);
        press(window, "cb_1");
        EXPECT_EQ(takeTexts(), QStringList{told});
        EXPECT_EQ(window->isVisible(), told != done);
        EXPECT_TRUE(passwordMatches(now, SQLCA.selectValue<QString>(u"SELECT emppass FROM emp"_s)));
        delete window;
    }
}

TEST_F(PasswordWindowTest, AnOperatorDeletedMeanwhileGetsNone)
{
    auto *window = openWindow<w_password>();
    sql(u"DELETE FROM emp"_s);
    press(window, "cb_1");
    EXPECT_EQ(takeTexts(), QStringList{u"原有密码不正确!"_s});
}

TEST_F(PasswordWindowTest, OffersToChangeTheOperatorsOwn)
{
    sql(u"INSERT INTO emp (empid, empname, emppass) VALUES ('01', '张三', '')"_s);
    operator_identity = {u"01"_s, u"张三"_s};
    auto *window = openWindow<w_password>();
    EXPECT_EQ(control<QComboBox>(window, "ddlb_1")->currentText(), u"张三");
    window->close();
    sql(u"UPDATE emp SET empname = '李四' WHERE empid = '01'"_s);
    EXPECT_EQ(control<QComboBox>(openWindow<w_password>(), "ddlb_1")->currentText(), u"");
}
