#include "finance/uo_treeview_menu.h"
#include "support/fixture.h"
#include <QTreeWidget>

TEST(TreeMenuTest, ShowsAllEntriesAndReportsEachChoiceOnce)
{
    uo_treeview_menu menu;
    int shown = 1, choices = 0;
    QTreeWidgetItem *item = menu.tv_1->topLevelItem(0), *last = item;
    while ((item = menu.tv_1->itemBelow(item))) {
        ++shown;
        last = item;
    }
    EXPECT_EQ(shown, 15);
    EXPECT_EQ(last->text(0), u"系统导航");
    QObject::connect(&menu, &uo_treeview_menu::ue_selectionchangend, [&] { ++choices; });
    menu.tv_1->setCurrentItem(last);
    EXPECT_EQ(choices, 1);
}
