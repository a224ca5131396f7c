#include "finance/w_login.h"
#include "finance/operator.h"
#include "finance/password.h"
#include "finance/w_main.h"
#include "runtime/messages.h"
#include "runtime/sqlca.h"
#include "runtime/theme.h"
#include <QComboBox>
#include <QFormLayout>
#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>

using namespace Qt::StringLiterals;

w_login::w_login() : operatorBox(add<QComboBox>("ddlb_2")), password(add<QLineEdit>("sle_2"))
{
    setWindowTitle(programName);
    auto *picture = add<QLabel>("p_1");
    picture->setPixmap(icon("quorvast").pixmap(96, 96));
    auto *title = add<QLabel>("st_1", programName);
    title->setFont(QFont(font().family(), 17, QFont::Medium));
    auto *okButton = add<QPushButton>("cb_3", u"确定(&O)"_s);
    auto *cancelButton = add<QPushButton>("cb_1", u"取消(&C)"_s);
    password->setEchoMode(QLineEdit::Password);
    password->setMinimumWidth(200);

    buttons = new QHBoxLayout;
    buttons->addStretch();
    buttons->addWidget(okButton);
    buttons->addWidget(cancelButton);
    auto *form = new QFormLayout;
    form->setSpacing(12);
    form->addRow(title);
    form->addRow(u"操作员(&U)："_s, operatorBox);
    form->addRow(u"密码(&P)："_s, password);
    form->addRow(buttons);
    auto *row = new QHBoxLayout(this);
    row->setContentsMargins(32, 28, 32, 24);
    row->setSpacing(32);
    row->setSizeConstraint(QLayout::SetFixedSize);
    row->addWidget(picture);
    row->addLayout(form);

    connect(okButton, &QPushButton::clicked, this, &w_login::logIn);
    connect(cancelButton, &QPushButton::clicked, this, &w_login::close);

    operatorBox->addItems(operatorNames());
    operatorBox->setFocus();
}

/** Enter logs in if a password was typed. Otherwise it moves the focus to the next control, so that an operator without
 * a password gets to the OK button by Enter alone. */
void w_login::keyPressEvent(QKeyEvent *event)
{
    const bool enter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    if (enter && focusWidget() == password && password->isModified())
        logIn();
    else
        Window::keyPressEvent(event);
}

void w_login::logIn()
{
    const QString name = operatorBox->currentText();
    if (name.isEmpty())
        return;
    const auto found = SQLCA.selectOne<QString, QString>(u"SELECT empid, emppass FROM emp WHERE empname = ?"_s, name);
    const auto [empid, emppass] = found.value_or(std::tuple<QString, QString>());
    if (!passwordMatches(password->text(), emppass)) {
        password->setText({}); // this also resets isModified(), so that one Enter too many doesn't try again
        password->setFocus();
        inform(u"提示"_s, u"输入口令有误,不能进入系统!"_s, QMessageBox::Warning);
        return;
    }
    if (emppass.isEmpty())
        inform(u"提示"_s, u"您尚未设置用户登录口令，请尽快设置！"_s);
    operator_rights = rightsOf(name);
    operator_identity = {empid, name};
    auto *frame = new w_main;
    frame->showMaximized(); // before close(): the program ends with its last window
    // GNOME often shows the new window small all the same, until it is asked a second time. Qt asks again only if the
    // window was normal in between.
    frame->showNormal();
    frame->showMaximized();
    close();
}
