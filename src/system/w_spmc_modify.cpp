#include "system/w_spmc_modify.h"
#include "runtime/sqlca.h"
#include "temp/products.h"
#include "trading/f_save_text.h"

using namespace Qt::StringLiterals;

w_spmc_modify::w_spmc_modify()
    : CatalogueWindow(u"条形码"_s, u"dw_spmc_modify"_s,
                      u"提示：输入商品名称关键字可快速查询。请保持条形码唯一，一个条形码仅对应一个商品名称。"_s)
{
    addButton("cb_1", "add", u"添加(&A)"_s, [this] { addRow(u"spmc"_s); });
    addDelete("cb_2");
    addButton("cb_5", "barcode", u"查重(&R)"_s, [this] { findDouble(); });
    addSave("cb_3");
    addClose("cb_4");
    connect(list, &DataWindow::itemChanged, this, [this](int row) {
        if (const auto product = productWith(u"spmc"_s, rows.text(row, u"spmc"_s)))
            describe(row, *product);
    });
    connect(list, &DataWindow::enterPressed, this, &w_spmc_modify::enterPressed);
}

void w_spmc_modify::describe(int row, const FoundProduct &product)
{
    rows.setItem(row, u"spmc"_s, product.spmc);
    rows.setItem(row, u"spbh"_s, product.spbh);
    rows.setItem(row, u"spdw"_s, product.spdw);
    rows.setItem(row, u"spys"_s, product.spys);
    rows.setItem(row, u"ggxh"_s, product.ggxh);
    rows.setItem(row, u"splb"_s, product.splb);
    rows.setItem(row, u"spjj"_s, product.spjj);
}

void w_spmc_modify::enterPressed(int row, const QString &column)
{
    const QString typed = rows.text(row, column);
    if (column == u"spmc" && needsProductChoice(typed))
        if (const auto product = chooseProduct(typed, rows.text(row, u"spbh"_s)))
            describe(row, *product);
    list->nextColumn();
}

void w_spmc_modify::write()
{
    rows.update();
    numberRows(u"commod_sptm"_s);
}

bool w_spmc_modify::save()
{
    return f_save_text(*list, {}, {{u"spmc"_s, u"行商品名称不能空缺!"_s}}) && CatalogueWindow::save();
}

void w_spmc_modify::findDouble()
{
    acceptText();
    const bool done = store([this] {
        write();
        SQLCA.execute(u"UPDATE commod_sptm SET spjj = IFNULL(spjj, 0), splb = IFNULL(splb, '--'), "
                      "spbh = IFNULL(spbh, '--'), spys = IFNULL(spys, '--'), ggxh = IFNULL(ggxh, '--'), "
                      "spdw = IFNULL(spdw, '--')"_s);
    });
    if (!done)
        return;
    read();
    reportDuplicate(u"sptm"_s, u"条形码目录中  %1  存在重复条形码信息，请手工删除。"_s);
}
