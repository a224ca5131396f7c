#include "system/w_emp_user.h"
#include "support/fixture.h"
#include "support/lists.h"
#include <QCheckBox>
#include <QComboBox>
#include <QPushButton>

using testing::ElementsAre;
using testing::IsEmpty;

/** The first page lists the operators: cb_7 adds a row, cb_8 deletes the current one and cb_4 saves. The second page
 * has the rights of one operator: cb_1 ticks all of them, cb_3 none, and cb_2 saves. */
struct OperatorsTest : ProgramTest {
    const QString unsaved = u"您所修改的信息尚未保存数据，是否保存?"_s;
    QPointer<w_emp_user> window;

    OperatorsTest()
    {
        sql(u"INSERT INTO emp (empid, empname, emppass) VALUES ('01', '张三', '$x'), ('02', '李四', '')"_s);
        sql(u"INSERT INTO emp_right (empname, empid, right_sales, right_stock_list) VALUES ('张三', '01', 'Y', 'y')"_s);
        open();
    }
    void open()
    {
        window = openWindow<w_emp_user>();
        ASSERT_TRUE(QTest::qWaitForWindowActive(window));
    }
    void press(const char *button) { QTest::mouseClick(control<QPushButton>(window, button), Qt::LeftButton); }
    void pressLetter(Qt::Key letter)
    {
        QTest::keyClick(window, letter, Qt::AltModifier);
        QTest::qWait(1); // a window that has closed is deleted
    }
    void choose(const QString &name) { control<QComboBox>(window, "ddlb_1")->setCurrentText(name); }
    QStringList ticked() const
    {
        QStringList captions;
        for (const Right &right : rights)
            if (const auto *box = control<QCheckBox>(window, right.checkBox); box->isChecked())
                captions << right.caption;
        return captions;
    }
    static QStringList stored()
    {
        return SQLCA.selectTexts(u"SELECT empid || ' ' || empname || ' ' || emppass || ' ' || "
                                 "IFNULL((SELECT right_sales FROM emp_right r WHERE r.empname = emp.empname), '-') "
                                 "FROM emp ORDER BY empid"_s);
    }
};

TEST_F(OperatorsTest, ANewOperatorIsEnteredAndGetsHisRightsByKeyboard)
{
    pressLetter(Qt::Key_A);
    typeText(u"03"_s);
    pressKey(Qt::Key_Return);
    typeText(u"王五"_s);
    pressLetter(Qt::Key_S);
    EXPECT_THAT(takeTexts(), ElementsAre(u"接下来请设置操作员权限。"));
    EXPECT_EQ(QApplication::focusWidget(), control<QComboBox>(window, "ddlb_1"));
    EXPECT_THAT(ticked(), IsEmpty());

    for (int i = 0; i < 4; ++i)
        pressKey(Qt::Key_Down);
    pressKey(Qt::Key_Tab);
    pressKey(Qt::Key_Space);
    pressLetter(Qt::Key_S);
    EXPECT_THAT(takeTexts(), ElementsAre(u"操作员权限修改成功！再次登录软件时生效!"));
    EXPECT_FALSE(window); // it has closed
    EXPECT_EQ(stored().last(), u"03 王五  N");
    EXPECT_EQ(rightsOf(u"王五"_s).right_purchase, u"Y");
}

TEST_F(OperatorsTest, RightsFollowTheNameAndGoWithIt)
{
    DataStore &rows = control<DataWindow>(window, "dw_1")->store();
    rows.setItem(0, u"empname"_s, u"张三"_s); // the name of the operator who is deleted next
    rows.deleteRow(1);
    EXPECT_TRUE(window->close()); // saves first
    EXPECT_THAT(takeTexts(), ElementsAre(unsaved));
    EXPECT_THAT(stored(), ElementsAre(u"0000 张三  Y", u"02 李四  -"));
    EXPECT_EQ(SQLCA.selectValue<int>(u"SELECT COUNT(*) FROM emp_right"_s), 1);
}

TEST_F(OperatorsTest, WhatCannotBeStoredIsRefusedAndKept)
{
    const QStringList before = stored();
    auto *list = control<DataWindow>(window, "dw_1");
    press("cb_8");
    EXPECT_THAT(takeTexts(), ElementsAre(u"系统管理员不能被删除!"));
    press("cb_7");
    press("cb_4"); // the new row is empty: nothing to save
    EXPECT_THAT(takeTexts(), IsEmpty());
    press("cb_7");
    list->store().setItem(3, u"empid"_s, u"03"_s);
    press("cb_4");
    EXPECT_THAT(takeTexts(), ElementsAre(u"请正确填写操作员编号和操作员姓名！"));
    list->store().setItem(3, u"empname"_s, u"张三"_s); // another operator's name
    press("cb_4");
    EXPECT_THAT(takeTexts(), ElementsAre(u"已经有操作员使用“张三”，请修改。"));
    EXPECT_EQ(stored(), before);
    EXPECT_EQ(list->store().rowCount(), 4);
}

TEST_F(OperatorsTest, TheAdministratorKeepsHisRightsUnderAnyName)
{
    control<DataWindow>(window, "dw_1")->store().setItem(0, u"empname"_s, u"老板"_s);
    press("cb_4");
    choose(u"老板"_s);
    press("cb_3");
    EXPECT_EQ(ticked().size(), 23);
}

TEST_F(OperatorsTest, TheRightsOfOneNeverBecomeThoseOfAnother)
{
    press("cb_1");
    choose(u"系统管理员"_s);
    press("cb_3");
    EXPECT_THAT(takeTexts(), ElementsAre(u"请选择操作员!", u"请选择操作员!"));
    EXPECT_EQ(ticked().size(), 23);
    EXPECT_FALSE(control<QCheckBox>(window, "cbx_5")->isChecked()); // ticked, it would hide cost prices from him
    EXPECT_FALSE(control<QCheckBox>(window, "cbx_5")->isEnabled());

    choose(u"张三"_s);
    EXPECT_THAT(ticked(), ElementsAre(u"商品销售"));
    press("cb_1");
    refused = {unsaved};
    choose(u"李四"_s);
    EXPECT_THAT(ticked(), IsEmpty());
    EXPECT_EQ(rightsOf(u"张三"_s).right_purchase, QString());
    press("cb_1");
    refused = {};
    choose(u"张三"_s); // saves the rights of 李四 first
    EXPECT_EQ(rightsOf(u"李四"_s).right_cost_price, u"Y");
    takeTexts();

    sql(u"ALTER TABLE emp_right RENAME TO elsewhere"_s);
    QTest::keyClick(control<QComboBox>(window, "ddlb_1"), Qt::Key_Down); // reading fails
    sql(u"ALTER TABLE elsewhere RENAME TO emp_right"_s);
    EXPECT_THAT(ticked(), IsEmpty());
    press("cb_2");
    EXPECT_EQ(takeTexts().size(), 1);
    EXPECT_EQ(rightsOf(u"李四"_s).right_cost_price, u"Y");
}
