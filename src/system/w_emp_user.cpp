#include "system/w_emp_user.h"
#include "runtime/messages.h"
#include "runtime/sqlca.h"
#include "system/rightsboxes.h"
#include <QComboBox>
#include <QLabel>
#include <QSignalBlocker>
#include <QTabWidget>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

static str_login everyRight()
{
    str_login all;
    for (const Right &right : rights)
        all.*right.member = u"Y"_s;
    return all;
}

w_emp_user::w_emp_user()
    : CatalogueWindow(u"操作员设置"_s, u"dw_emp_user"_s, u"提示：新操作员没有密码，登录后用“设置密码”设定。"_s),
      tab_1(add<QTabWidget>("tab_1")),
      chooser(add<QComboBox>("ddlb_1")),
      boxes(add<RightsBoxes>("rights"))
{
    resize(800, 560);
    addButton("cb_7", "add", u"添加(&A)"_s, [this] { addRow(u"empid"_s); });
    addButton("cb_8", "delete", u"删除(&D)"_s, [this] { deleteOperator(); });
    addButton("cb_4", "save", u"保存(&S)"_s, [this] { saveOperators(); });
    addClose("cb_9");

    auto *operatorsPage = add<QWidget>("tabpage_1");
    operatorsPage->setLayout(layout()); // the list and its buttons
    tab_1->addTab(operatorsPage, u"操作员(&O)"_s);
    tab_1->addTab(rightsPage(), u"权限(&R)"_s);
    (new QVBoxLayout(this))->addWidget(tab_1);
}

bool w_emp_user::opening()
{
    offerOperators();
    return CatalogueWindow::opening();
}

void w_emp_user::deleteOperator()
{
    const int row = list->currentRow();
    if (rows.number(row, u"id"_s) == Decimal(1)) // the administrator, also under another name and number
        inform(u"提示"_s, u"系统管理员不能被删除!"_s, QMessageBox::Critical);
    else
        list->deleteCurrentRow();
}

void w_emp_user::saveOperators()
{
    acceptText();
    const bool changed = rows.isChanged();
    if (!save() || !changed)
        return;
    offerOperators();
    inform(u"提示"_s, u"接下来请设置操作员权限。"_s);
    tab_1->setCurrentIndex(1);
    chooser->setFocus();
}

namespace
{
struct Mistake {
    int row;
    QString column, text;
};
} // namespace

/** Returns the first number or name of an operator that is missing, or that another operator has, too. */
static std::optional<Mistake> mistake(const DataStore &operators)
{
    for (int row = 0; row < operators.rowCount(); ++row)
        for (const QString &column : {u"empid"_s, u"empname"_s}) {
            const QString text = operators.text(row, column);
            if (text.isEmpty())
                return {{row, column, u"请正确填写操作员编号和操作员姓名！"_s}};
            if (operators.find(column + u" = "_s + quoted(text)) < row)
                return {{row, column, u"已经有操作员使用“%1”，请修改。"_s.arg(text)}};
        }
    return {};
}

bool w_emp_user::save()
{
    if (const auto found = mistake(rows)) {
        tab_1->setCurrentIndex(0);
        list->setCurrent(found->row, found->column);
        list->setFocus();
        inform(u"提示"_s, found->text);
        return false;
    }
    if (!CatalogueWindow::save())
        return false;
    stored = boxes->ticked();
    return true;
}

void w_emp_user::write()
{
    if (rightsChanged())
        storeRights(edited, boxes->ticked());
    rows.update(); // the rights of renamed and deleted operators change with them, see provideRightsTriggers()
}

QWidget *w_emp_user::rightsPage()
{
    auto *page = add<QWidget>("tabpage_2");
    auto *label = add<QLabel>("st_2", u"操作员(&U)"_s);
    label->setBuddy(chooser);
    chooser->setMinimumWidth(200);
    auto *choice = new QHBoxLayout;
    choice->addWidget(label);
    choice->addWidget(chooser);
    choice->addStretch();

    buttons = new QHBoxLayout; // addButton() puts the following buttons on this page
    addButton("cb_1", "ok", u"全选(&A)"_s, [this] { tick(everyRight()); });
    addButton("cb_3", "delete", u"全部取消(&N)"_s, [this] { tick({}); });
    buttons->addStretch();
    addButton("cb_2", "save", u"保存(&S)"_s, [this] {
        if (!edited.isEmpty()) {
            if (!saveRights())
                return;
            inform(u"提示"_s, u"操作员权限修改成功！再次登录软件时生效!"_s);
        }
        close();
    });

    auto *layout = new QVBoxLayout(page);
    layout->addLayout(choice);
    layout->addWidget(boxes, 1);
    layout->addLayout(buttons);
    connect(chooser, &QComboBox::currentTextChanged, this, &w_emp_user::choose);
    return page;
}

void w_emp_user::offerOperators()
{
    const QSignalBlocker quiet(chooser);
    chooser->clear();
    chooser->addItems(operatorNames());
    chooser->setCurrentIndex(-1);
    showRights({});
}

void w_emp_user::choose(const QString &empname)
{
    if (rightsChanged() && ask(unsavedTitle, unsaved, QMessageBox::Warning, true) && !saveRights()) {
        const QSignalBlocker quiet(chooser);
        chooser->setCurrentText(edited);
    } else {
        showRights(empname);
    }
}

void w_emp_user::showRights(const QString &empname)
{
    edited.clear(); // stays empty if reading the rights fails
    boxes->setEnabled(false);
    boxes->tick({});
    if (empname == SQLCA.selectValue<QString>(u"SELECT empname FROM emp WHERE id = 1"_s)) {
        str_login fixed = everyRight();
        fixed.right_cost_price = u"N"_s; // this one hides cost prices, which the administrator sees
        boxes->tick(fixed);
    } else if (!empname.isEmpty()) {
        boxes->tick(rightsOf(empname));
        stored = boxes->ticked();
        edited = empname;
        boxes->setEnabled(true);
    }
}

void w_emp_user::tick(const str_login &granted)
{
    if (edited.isEmpty())
        inform(u"提示"_s, u"请选择操作员!"_s, QMessageBox::Warning);
    else
        boxes->tick(granted);
}

bool w_emp_user::rightsChanged() const { return !edited.isEmpty() && boxes->ticked() != stored; }

bool w_emp_user::saveRights()
{
    if (!store([this] { storeRights(edited, boxes->ticked()); }))
        return false;
    stored = boxes->ticked();
    return true;
}
