#include "system/cataloguewindow.h"
#include "finance/operator.h"
#include "runtime/hintline.h"
#include "runtime/sqlca.h"
#include "runtime/theme.h"
#include "temp/choose.h"
#include <QEvent>
#include <QPushButton>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

CatalogueWindow::CatalogueWindow(const QString &title, const QString &dataobject, const QString &hint)
    : dw_1(add<DataWindow>("dw_1")), rows(dw_1->store()), st_1(add<HintLine>("st_1")), buttons(new QHBoxLayout)
{
    setWindowTitle(title);
    unsaved = u"您所修改的信息尚未保存数据，是否保存?"_s;
    dw_1->setDataObject(dataobject);
    st_1->say(hint);
    st_1->blink();
    auto *layout = new QVBoxLayout(this);
    layout->addWidget(dw_1, 1);
    layout->addWidget(st_1);
    layout->addLayout(buttons);
    buttons->addStretch();
}

QPushButton *CatalogueWindow::addButton(const char *name, const char *picture, const QString &caption,
                                        const std::function<void()> &press)
{
    auto *button = add<QPushButton>(name, icon(picture), caption);
    buttons->addWidget(button);
    connect(button, &QPushButton::clicked, this, press);
    return button;
}

void CatalogueWindow::addDelete(const char *name)
{
    addButton(name, "delete", u"删除(&D)"_s, [this] { deleteRow(); });
}

void CatalogueWindow::addSave(const char *name)
{
    addButton(name, "save", u"保存(&S)"_s, [this] {
        acceptText();
        save();
    });
}

void CatalogueWindow::addFind(const char *name, const QString &column)
{
    addButton(name, "search", u"查找(&F)"_s, [=, this] { locateRow(dw_1, column); });
}

void CatalogueWindow::addPrint(const char *name)
{
    addButton(name, "print", u"打印(&P)"_s, [this] {
        if (grantedOrTold(&str_login::right_system, {}, u"您没有系统维护权限!"_s))
            dw_1->print();
    });
}

void CatalogueWindow::addClose(const char *name)
{
    addButton(name, "close", u"关闭(&C)"_s, [this] { close(); });
}

void CatalogueWindow::addRow(const QString &column)
{
    dw_1->setCurrent(rows.insertRow(), column);
    dw_1->setFocus();
}

void CatalogueWindow::deleteRow()
{
    if (dw_1->currentRow() < 0)
        return;
    rows.deleteRow(dw_1->currentRow());
    dw_1->setFocus();
}

bool CatalogueWindow::save()
{
    if (!store([this] { write(); }))
        return false;
    rows.resetUpdate();
    return true;
}

bool CatalogueWindow::opening(const QString &)
{
    read();
    dw_1->setFocus();
    return true;
}

/** Another one after anybody has stored something. */
static std::pair<int, int> databaseState()
{
    return {SQLCA.selectValue<int>(u"SELECT total_changes()"_s), SQLCA.selectValue<int>(u"PRAGMA data_version"_s)};
}

void CatalogueWindow::read()
{
    const int row = dw_1->currentRow();
    shown = databaseState();
    rows.retrieve();
    dw_1->setCurrent(row);
}

bool CatalogueWindow::event(QEvent *event)
{
    if (event->type() == QEvent::WindowActivate && shown != databaseState()) {
        acceptText();
        if (!isChanged())
            read();
    }
    return EditWindow::event(event);
}
