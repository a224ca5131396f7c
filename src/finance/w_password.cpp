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
    : operatorBox(add<QComboBox>("ddlb_1")),
      oldPassword(add<QLineEdit>("sle_1")),
      newPassword(add<QLineEdit>("sle_2")),
      repeated(add<QLineEdit>("sle_3"))
{
    setWindowTitle(u"密码设置"_s);
    for (QLineEdit *field : {oldPassword, newPassword, repeated})
        field->setEchoMode(QLineEdit::Password);
    auto *changeButton = add<QPushButton>("cb_1", u"修改(&M)"_s);
    auto *cancelButton = add<QPushButton>("cb_2", u"取消(&C)"_s);

    buttons = new QHBoxLayout;
    buttons->addStretch();
    buttons->addWidget(changeButton);
    buttons->addWidget(cancelButton);
    auto *form = new QFormLayout(this);
    form->setContentsMargins(24, 20, 24, 20);
    form->setSizeConstraint(QLayout::SetFixedSize);
    form->addRow(u"操作员(&U)："_s, operatorBox);
    form->addRow(u"原有密码(&O)："_s, oldPassword);
    form->addRow(u"新密码(&N)："_s, newPassword);
    form->addRow(u"再输一遍(&R)："_s, repeated);
    form->addRow(buttons);

    connect(changeButton, &QPushButton::clicked, this, &w_password::change);
    connect(cancelButton, &QPushButton::clicked, this, &w_password::close);

    operatorBox->addItems(operatorNames());
    // If the operator has been renamed since he logged in, nobody is selected. By default it would be the first entry,
    // the administrator, whose password may still be empty and could be set by mistake.
    operatorBox->setCurrentIndex(operatorBox->findText(operator_identity.empname));
    oldPassword->setFocus();
}

/** Stores the password. Returns false if the operator doesn't exist any more. */
static bool storePassword(const QString &empname, const QString &typed)
{
    const QString stored = storedPassword(typed); // slow, so done before the database is locked
    Transaction saving;
    const bool changed = SQLCA.execute(u"UPDATE emp SET emppass = ? WHERE empname = ?"_s, stored, empname) == 1;
    saving.commit();
    return changed;
}

void w_password::change()
{
    const QString name = operatorBox->currentText();
    const QString old = SQLCA.selectTexts(u"SELECT IFNULL(emppass, '') FROM emp WHERE empname = ?"_s, name).value(0);
    const bool oldMatches = passwordMatches(oldPassword->text(), old);
    if (oldMatches && newPassword->text() != repeated->text()) {
        inform(u"提示"_s, u"新密码检验不匹配!"_s);
        oldPassword->clear();
    } else if (oldMatches && storePassword(name, newPassword->text())) {
        inform(u"提示"_s, u"密码修改成功!"_s);
        close();
        return;
    } else {
        inform(u"提示"_s, u"原有密码不正确!"_s);
    }
    newPassword->clear();
    repeated->clear();
    oldPassword->setFocus();
    oldPassword->selectAll(); // the next try replaces a wrong password
}
