#include "system/cataloguewindow.h"
#include "finance/operator.h"
#include "runtime/hintline.h"
#include "runtime/messages.h"
#include "temp/choose.h"
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

CatalogueWindow::CatalogueWindow(const QString &title, const QString &dataobject, const QString &hint)
    : list(add<DataWindow>("dw_1")), rows(list->store())
{
    setWindowTitle(title);
    unsaved = u"您所修改的信息尚未保存数据，是否保存?"_s;
    resize(1200, 640);
    list->setDataObject(dataobject);
    if (rows.definition().column(u"spjj") >= 0)
        list->setColumnVisible(u"spjj"_s, !costPricesHidden());
    buttons = new QHBoxLayout;
    auto *layout = new QVBoxLayout(this);
    layout->addWidget(list, 1);
    layout->addWidget(add<HintLine>("st_1", hint));
    layout->addLayout(buttons);
    buttons->addStretch();
    setRefresh([this] { read(); });
}

void CatalogueWindow::addEditor(const char *add, const char *modify, const std::function<void(int row)> &edit)
{
    const auto editCurrent = [=, this] {
        acceptText();
        if (list->currentRow() >= 0)
            edit(list->currentRow());
    };
    addButton(add, "add", u"添加(&A)"_s, [=, this] {
        acceptText();
        edit(-1);
    });
    addButton(modify, "edit", u"修改(&M)"_s, editCurrent);
    connect(list, &DataWindow::doubleClicked, this, editCurrent);
    if (rows.definition().readOnly) // in a list that can be typed in, Enter goes to the next column
        connect(list, &DataWindow::enterPressed, this, editCurrent);
}

void CatalogueWindow::addDelete(const char *name)
{
    addButton(name, "delete", u"删除(&D)"_s, [this] { list->deleteCurrentRow(); });
}

void CatalogueWindow::addSave(const char *name)
{
    addButton(name, "save", u"保存(&S)"_s, [this] {
        acceptText();
        if (save())
            read();
    });
}

void CatalogueWindow::addFind(const char *name, const QString &column)
{
    addButton(name, "search", u"查找(&F)"_s, [=, this] { locateRow(list, column); });
}

void CatalogueWindow::addPrint(const char *name)
{
    addButton(name, "print", u"打印(&P)"_s, [this] {
        if (checkRight(&str_login::right_system, {}, u"您没有系统维护权限!"_s))
            list->print({windowTitle()});
    });
}

void CatalogueWindow::addRow(const QString &column)
{
    acceptText();
    list->setCurrent(rows.insertRow(), column);
    list->setFocus();
}

void CatalogueWindow::reportDuplicate(const QString &column, const QString &message)
{
    QHash<QString, int> count;
    for (int row = 0; row < rows.rowCount(); ++row)
        ++count[rows.text(row, column)];
    for (int row = 0; row < rows.rowCount(); ++row)
        if (const QString text = rows.text(row, column); count[text] > 1) {
            inform(u"提示"_s, message.arg(text));
            list->setCurrent(row);
            return;
        }
}

bool CatalogueWindow::save()
{
    if (!store([this] { write(); }))
        return false;
    rows.resetUpdate();
    return true;
}

bool CatalogueWindow::opening()
{
    keepFocusInList();
    read();
    list->setFocus();
    return true;
}

void CatalogueWindow::read()
{
    noteDatabaseState();
    list->refreshWith([this] { rows.retrieve(); });
}

void CatalogueWindow::showStored(const QString &search)
{
    read();
    list->setCurrent(rows.find(search));
}
