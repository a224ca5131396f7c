#include "system/w_gysml_modify.h"
#include "temp/w_khmc_temp.h"
#include <QComboBox>
#include <QHBoxLayout>
#include <QLabel>

using namespace Qt::StringLiterals;

w_gysml_modify::w_gysml_modify()
    : CatalogueWindow(u"客户资料"_s, u"dw_gysml_modify"_s,
                      u"提示：双击可以修改。删除的客户资料，在关闭窗口时或者添加、修改后保存。"_s),
      kindBox(add<QComboBox>("ddlb_1"))
{
    kindBox->addItems({u"显示全部"_s, u"客户"_s, u"供货商"_s, u"收支科目"_s});
    auto *caption = add<QLabel>("st_9", u"类别(&K)"_s);
    caption->setBuddy(kindBox);
    buttons->insertWidget(0, caption);
    buttons->insertWidget(1, kindBox);
    connect(kindBox, &QComboBox::activated, this, [this] { showKind(); });

    addEditor<w_khmc_temp>("cb_5", "cb_1");
    addDelete("cb_2");
    addFind("cb_6", u"khmc"_s);
    addPrint("cb_7");
    addClose("cb_4");
}

void w_gysml_modify::showKind(const QString &also)
{
    const QString kind = kindBox->currentText();
    rows.filter(kind == u"显示全部" ? QString() : u"flag = "_s + quoted(kind) + also);
}

/** Also shows the stored party if its kind isn't the chosen one, until a kind is chosen again. */
void w_gysml_modify::showStored(const QString &search)
{
    showKind(u" or "_s + search);
    CatalogueWindow::showStored(search);
}
