#include "temp/w_query_khmc.h"
#include "datawindow/datawindow.h"
#include "runtime/fields.h"
#include "runtime/theme.h"
#include "temp/choose.h"
#include <QHBoxLayout>
#include <QLineEdit>
#include <QPushButton>

using namespace Qt::StringLiterals;

static QString promptFor(const QString &column)
{
    return column == u"spmc"   ? u"请输入商品名称查询关键字"_s
           : column == u"khmc" ? u"请输入客户名称查询关键字"_s
                               : u"输入查询单据编号"_s;
}

w_query_khmc::w_query_khmc(DataWindow *list, const QString &column)
    : list(list), column(column), sle_1(add<QLineEdit>("sle_1", promptFor(column)))
{
    setWindowTitle(u"查找"_s);
    sle_1->setMinimumWidth(280);
    sle_1->selectAll(); // the first key replaces the prompt
    sle_1->setFocus();
    auto *cb_1 = add<QPushButton>("cb_1", icon("search"), u"查找(&F)"_s);
    cb_1->setFocusPolicy(Qt::TabFocus); // leaving the field by a click would search, too

    auto *layout = new QHBoxLayout(this);
    layout->addWidget(sle_1);
    layout->addWidget(cb_1);

    auto *keyword = new FieldEvents(sle_1);
    connect(keyword, &FieldEvents::enterPressed, this, &w_query_khmc::find);
    connect(keyword, &FieldEvents::modified, this, [this](bool byEnter) {
        if (!byEnter)
            find();
    });
    connect(cb_1, &QPushButton::clicked, this, &w_query_khmc::find);
}

void w_query_khmc::find()
{
    const QString keyword = sle_1->text();
    list->setCurrent(list->store().find(column == u"bh" ? u"bh = "_s + quoted(keyword)
                                                        : column + u" like "_s + quoted(u'%' + keyword + u'%')));
    list->setFocus(); // the keys go on from there
    close();
}

void locateRow(DataWindow *list, const QString &column) { (new w_query_khmc(list, column))->openUp(true); }
