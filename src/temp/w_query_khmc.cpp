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
    : list(list), column(column), keywordBox(add<QLineEdit>("sle_1", promptFor(column)))
{
    setWindowTitle(u"查找"_s);
    keywordBox->setMinimumWidth(280);
    keywordBox->selectAll(); // the first key replaces the prompt
    keywordBox->setFocus();
    auto *findButton = add<QPushButton>("cb_1", icon("search"), u"查找(&F)"_s);
    findButton->setFocusPolicy(Qt::TabFocus); // a click must not leave the field: that alone starts a search

    auto *layout = new QHBoxLayout(this);
    layout->addWidget(keywordBox);
    layout->addWidget(findButton);

    auto *keyword = new FieldEvents(keywordBox);
    connect(keyword, &FieldEvents::enterPressed, this, &w_query_khmc::find);
    connect(keyword, &FieldEvents::modified, this, [this](bool byEnter) {
        if (!byEnter)
            find();
    });
    connect(findButton, &QPushButton::clicked, this, &w_query_khmc::find);
}

void w_query_khmc::find()
{
    const QString keyword = keywordBox->text();
    list->setCurrent(list->store().find(column == u"bh" ? u"bh = "_s + quoted(keyword)
                                                        : column + u" like "_s + quoted(u'%' + keyword + u'%')));
    list->setFocus(); // the operator continues in the list
    close();
}

void locateRow(DataWindow *list, const QString &column) { (new w_query_khmc(list, column))->showWindow(true); }
