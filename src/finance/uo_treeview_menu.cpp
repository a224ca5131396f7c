#include "finance/uo_treeview_menu.h"
#include "runtime/theme.h"
#include <QTreeWidget>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

static const std::pair<QString, QStringList> sections[] = {
    {u"商品结构"_s, {u"经营方式"_s, u"管理方式"_s, u"商品单位"_s}},
    {u"大中小类"_s, {u"大类"_s, u"中类"_s, u"小类"_s}},
    {u"税率"_s, {u"合同税率表"_s}},
    {u"分公司设置"_s, {u"分公司管理"_s}},
    {u"系统导航"_s, {u"系统导航"_s}},
};

uo_treeview_menu::uo_treeview_menu(QWidget *parent) : QWidget(parent), tv_1(new QTreeWidget(this))
{
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->addWidget(tv_1);
    tv_1->setObjectName(u"tv_1"_s);
    tv_1->setHeaderHidden(true);

    QIcon entryIcon = icon("list");
    entryIcon.addPixmap(icon("ok").pixmap(64), QIcon::Selected);
    auto add = [](auto *parent, const QString &label, const QIcon &picture) {
        auto *item = new QTreeWidgetItem(parent, {label});
        item->setIcon(0, picture);
        return item;
    };
    QTreeWidgetItem *top = add(tv_1, u"菜单选项"_s, icon("product"));
    for (const auto &[section, entries] : sections) {
        QTreeWidgetItem *item = add(top, section, icon("documents"));
        for (const QString &entry : entries)
            add(item, entry, entryIcon);
    }
    tv_1->expandAll();
    connect(tv_1, &QTreeWidget::itemSelectionChanged, this, &uo_treeview_menu::ue_selectionchangend);
}
