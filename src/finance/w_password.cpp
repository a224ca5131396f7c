#include "finance/w_password.h"
#include "finance/operator.h"
#include "finance/password.h"
#include "runtime/messages.h"
#include "runtime/sqlca.h"
#include <QComboBox>
#include <QFormLayout>
#include <QLineEdit>
#include <QPushButton>

using namespace Qt::StringLiterals;

w_password::w_password()
    : ddlb_1(add<QComboBox>("ddlb_1")),
      sle_1(add<QLineEdit>("sle_1")),
      sle_2(add<QLineEdit>("sle_2")),
      sle_3(add<QLineEdit>("sle_3"))
{
    setWindowTitle(u"密码设置"_s);
    for (QLineEdit *field : {sle_1, sle_2, sle_3})
        field->setEchoMode(QLineEdit::Password);
    auto *cb_1 = add<QPushButton>("cb_1", u"修改(&M)"_s);
    auto *cb_2 = add<QPushButton>("cb_2", u"取消(&C)"_s);

    buttons = new QHBoxLayout;
    buttons->addStretch();
    buttons->addWidget(cb_1);
    buttons->addWidget(cb_2);
    auto *form = new QFormLayout(this);
    form->setContentsMargins(24, 20, 24, 20);
    form->setSizeConstraint(QLayout::SetFixedSize);
    form->addRow(u"操作员(&U)："_s, ddlb_1);
    form->addRow(u"原有密码(&O)："_s, sle_1);
    form->addRow(u"新密码(&N)："_s, sle_2);
    form->addRow(u"再输一遍(&R)："_s, sle_3);
    form->addRow(buttons);

    connect(cb_1, &QPushButton::clicked, this, &w_password::change);
    connect(cb_2, &QPushButton::clicked, this, &w_password::close);

    ddlb_1->addItems(operatorNames());
    // His own; nobody's where he has been renamed: the first is the administrator, who may have none yet.
    ddlb_1->setCurrentIndex(ddlb_1->findText(operator_identity.empname));
    sle_1->setFocus();
}

/** Whether that operator now has the password. */
static bool storePassword(const QString &empname, const QString &typed)
{
    const QString stored = storedPassword(typed); // takes its time, so before the database is held
    Transaction saving;
    const bool changed = SQLCA.execute(u"UPDATE emp SET emppass = ? WHERE empname = ?"_s, stored, empname) == 1;
    saving.commit();
    return changed;
}

void w_password::change()
{
    const QString name = ddlb_1->currentText();
    const QString old = SQLCA.selectTexts(u"SELECT IFNULL(emppass, '') FROM emp WHERE empname = ?"_s, name).value(0);
    const bool oldMatches = passwordMatches(sle_1->text(), old);
    if (oldMatches && sle_2->text() != sle_3->text()) {
        inform(u"提示"_s, u"新密码检验不匹配!"_s);
        sle_1->clear();
    } else if (oldMatches && storePassword(name, sle_2->text())) {
        inform(u"提示"_s, u"密码修改成功!"_s);
        close();
        return;
    } else {
        inform(u"提示"_s, u"原有密码不正确!"_s);
    }
    sle_2->clear();
    sle_3->clear();
    sle_1->setFocus();
    sle_1->selectAll(); // the next try replaces a wrong password
}
