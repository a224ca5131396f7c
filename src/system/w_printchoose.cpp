#include "system/w_printchoose.h"
#include "runtime/theme.h"
#include <QCheckBox>
#include <QDialogButtonBox>
#include <QGroupBox>
#include <QPushButton>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

w_printchoose::w_printchoose() : cbx_1(add<QCheckBox>("cbx_1", u"A4 纸单据(&A)"_s))
{
    setWindowTitle(u"打印单据"_s);
    auto *cb_1 = add<QPushButton>("cb_1", icon("print"), u"确定(&O)"_s);
    auto *cb_2 = add<QPushButton>("cb_2", icon("close"), u"取消(&C)"_s);
    auto *gb_1 = add<QGroupBox>("gb_1", u"打印格式"_s);
    cbx_1->setChecked(true);

    (new QVBoxLayout(gb_1))->addWidget(cbx_1);
    auto *answers = new QDialogButtonBox;
    answers->addButton(cb_1, QDialogButtonBox::AcceptRole);
    answers->addButton(cb_2, QDialogButtonBox::RejectRole);
    auto *layout = new QVBoxLayout(this);
    layout->addWidget(gb_1);
    layout->addWidget(answers);
    cb_1->setFocus();

    connect(cb_1, &QPushButton::clicked, this, &w_printchoose::print);
    connect(cb_2, &QPushButton::clicked, this, &QWidget::close);
}

void w_printchoose::print()
{
    if (cbx_1->isChecked())
        emit printa4();
    close();
}
