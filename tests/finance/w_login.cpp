#include "finance/w_login.h"
#include "finance/operator.h"
#include "finance/password.h"
#include "support/fixture.h"
#include <QComboBox>
#include <QLineEdit>
#include <QMainWindow>
#include <QPushButton>
#include <QTest>

using testing::ElementsAre;

struct LoginTest : ProgramTest {
    static bool frameIsOpen()
    {
        for (QWidget *window : QApplication::topLevelWidgets())
            if (window->objectName() == u"w_main")
                return window->isVisible();
        return false;
    }
    static void setPassword(const QString &stored) { sql(u"UPDATE emp SET emppass = ?"_s, stored); }
};

TEST_F(LoginTest, LetsInWhoKnowsThePassword)
{
    const QString refusal = u"输入口令有误,不能进入系统!"_s, reminder = u"您尚未设置用户登录口令，请尽快设置！"_s;
    struct {
        QString stored, typed;
        bool enters;
        QStringList told;
    } const cases[] = {
        {storedPassword(u"甲1"_s), u"甲1"_s, true, {}},
        {storedPassword(u"甲1"_s), u"甲2"_s, false, {refusal}},
        {u""_s, u""_s, true, {reminder}},
        {u""_s, u"x"_s, false, {refusal}},
        {QString(), u""_s, false, {refusal}},
    };
    for (const auto &[stored, typed, enters, told] : cases) {
        setPassword(stored);
        auto *window = openWindow<w_login>();
        control<QLineEdit>(window, "sle_2")->setText(typed);
        press(window, "cb_3");
        EXPECT_EQ(takeTexts(), told);
        EXPECT_EQ(frameIsOpen(), enters) << typed.toStdString();
        EXPECT_EQ(window->isVisible(), !enters);
        EXPECT_EQ(control<QLineEdit>(window, "sle_2")->text(), enters ? typed : u""_s);
        deleteWindows();
    }
}

TEST_F(LoginTest, EnterAfterThePasswordLogsInOnceAndLoadsTheRights)
{
    setPassword(storedPassword(u"abc"_s));
    sql(u"UPDATE emp_right SET right_sales = 'N', right_modify_documents = 'y'"_s);
    auto *window = openWindow<w_login>();
    auto *sle_2 = control<QLineEdit>(window, "sle_2");
    sle_2->setFocus();
    QTest::keyClick(sle_2, Qt::Key_Return); // nothing typed yet
    EXPECT_FALSE(frameIsOpen());
    EXPECT_EQ(window->focusWidget(), control<QPushButton>(window, "cb_3"));
    sle_2->setFocus();
    QTest::keyClicks(sle_2, u"abd"_s);
    QTest::keyClick(sle_2, Qt::Key_Return);
    EXPECT_EQ(window->focusWidget(), sle_2); // for another attempt
    QTest::keyClick(sle_2, Qt::Key_Return);  // Enter without a new password is no attempt
    EXPECT_THAT(takeTexts(), ElementsAre(u"输入口令有误,不能进入系统!"));
    sle_2->setFocus();
    QTest::keyClicks(sle_2, u"abc"_s);
    QTest::keyClick(sle_2, Qt::Key_Return);
    EXPECT_TRUE(frameIsOpen());
    EXPECT_EQ(operator_identity.empid, u"0000");
    EXPECT_EQ(operator_identity.empname, u"系统管理员");
    EXPECT_TRUE(checkRight(&str_login::right_purchase));
    EXPECT_FALSE(checkRight(&str_login::right_sales));
    EXPECT_FALSE(checkRight(&str_login::right_modify_documents)); // only an exact "Y" allows
    EXPECT_THAT(takeTexts(), ElementsAre(u"您没有商品销售操作权限!", u"您没有单据修改操作权限!"));
}

TEST_F(LoginTest, WithoutOperatorsNothingHappens)
{
    sql(u"DELETE FROM emp"_s);
    control<QPushButton>(openWindow<w_login>(), "cb_3")->click();
    EXPECT_TRUE(messages.empty());
    EXPECT_FALSE(frameIsOpen());
}
