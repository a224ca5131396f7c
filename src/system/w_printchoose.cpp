#include "system/w_printchoose.h"
#include "runtime/theme.h"
#include <QCheckBox>
#include <QDialogButtonBox>
#include <QGroupBox>
#include <QPushButton>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

w_printchoose::w_printchoose() : onA4(add<QCheckBox>("cbx_1", u"A4 纸单据(&A)"_s))
{
    setWindowTitle(u"打印单据"_s);
    auto *okButton = add<QPushButton>("cb_1", icon("print"), u"确定(&O)"_s);
    auto *cancelButton = add<QPushButton>("cb_2", icon("close"), u"取消(&C)"_s);
    auto *formats = add<QGroupBox>("gb_1", u"打印格式"_s);
    onA4->setChecked(true);

    (new QVBoxLayout(formats))->addWidget(onA4);
    auto *answers = new QDialogButtonBox;
    answers->addButton(okButton, QDialogButtonBox::AcceptRole);
    answers->addButton(cancelButton, QDialogButtonBox::RejectRole);
    auto *layout = new QVBoxLayout(this);
    layout->addWidget(formats);
    layout->addWidget(answers);
    okButton->setFocus();

    connect(okButton, &QPushButton::clicked, this, &w_printchoose::print);
    connect(cancelButton, &QPushButton::clicked, this, &QWidget::close);
}

void w_printchoose::print()
{
    if (onA4->isChecked())
        emit printa4();
    close();
}
