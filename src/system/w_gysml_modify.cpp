#include "system/w_gysml_modify.h"
#include "temp/w_khmc_temp.h"
#include <QComboBox>
#include <QHBoxLayout>
#include <QLabel>

using namespace Qt::StringLiterals;

w_gysml_modify::w_gysml_modify()
    : CatalogueWindow(u"客户资料"_s, u"dw_gysml_modify"_s,
                      u"提示：双击可以修改。删除的客户资料，在关闭窗口时或者添加、修改后保存。"_s),
      ddlb_1(add<QComboBox>("ddlb_1"))
{
    ddlb_1->addItems({u"显示全部"_s, u"客户"_s, u"供货商"_s, u"收支科目"_s});
    auto *st_9 = add<QLabel>("st_9", u"类别(&K)"_s);
    st_9->setBuddy(ddlb_1);
    buttons->insertWidget(0, st_9);
    buttons->insertWidget(1, ddlb_1);
    connect(ddlb_1, &QComboBox::activated, this, [this] { showKind(); });

    addEditor<w_khmc_temp>("cb_5", "cb_1");
    addDelete("cb_2");
    addFind("cb_6", u"khmc"_s);
    addPrint("cb_7");
    addClose("cb_4");
}

void w_gysml_modify::showKind(const QString &also)
{
    const QString kind = ddlb_1->currentText();
    rows.filter(kind == u"显示全部" ? QString() : u"flag = "_s + quoted(kind) + also);
}

/** A party of another kind stays in sight until a kind is chosen again. */
void w_gysml_modify::showStored(const QString &search)
{
    showKind(u" or "_s + search);
    CatalogueWindow::showStored(search);
}
