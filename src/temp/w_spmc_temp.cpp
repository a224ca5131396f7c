#include "temp/w_spmc_temp.h"
#include "finance/operator.h"
#include "runtime/fields.h"
#include "runtime/hintline.h"
#include "runtime/namebox.h"
#include "runtime/numberbox.h"
#include "runtime/sqlca.h"
#include "temp/barcodelist.h"
#include "temp/products.h"
#include <QCoreApplication>
#include <QFormLayout>
#include <QHBoxLayout>
#include <QKeyEvent>

using namespace Qt::StringLiterals;

static const CatalogueEditorKind productEditor{
    .table = u"commod"_s,
    .name = u"spmc"_s,
    .adding = u"商品名称新增"_s,
    .changing = u"商品名称修改"_s,
    .nameTaken = u"商品目录已经存在相同商品名称，请勿重复添加！"_s,
    .askIfRenamed =
        u"商品名称被修改，是否同时更新往来账务单据中的商品信息?\r选‘是’更新所有单据；选‘否’仅更新商品目录。"_s,
    .askIfUnchanged = u"如果修改了商品信息请选择下列更新方式：\r选‘是’更新所有单据；选‘否’仅更新商品目录。"_s,
    .merges = false,
};

w_spmc_temp::w_spmc_temp(DataStore &products, int row)
    : CatalogueEditor(productEditor, "st_14", products, row),
      number(products.text(row, u"spbh"_s)),
      barcodes(add<BarcodeList>("dw_1"))
{
    const QString salePrice = u"提示：此栏填写商品零售价格，销售开单时可以选择预先设定的销售价格。"_s;
    auto *name = addNames("ddlb_3", u"spmc"_s, SQLCA.selectTexts(u"SELECT spmc FROM commod"_s),
                          u"提示：建议商品名称由品名+规格或货号组成，规格、进货价、销售价有差异的同名商品应区分开商品"
                          "名称。输入商品名称关键字可快速查询，新商品名称直接填写，保存后更新下拉选项表。"_s);
    addNames("ddlb_1", u"splb"_s, SQLCA.selectTexts(u"SELECT DISTINCT splb FROM commod WHERE splb <> ''"_s));
    addText("sle_7", u"spbh"_s, u"提示：如果使用货号开单功能，请保持唯一对应原则，即：一个货号仅对应一个商品名称。"_s);
    addText("sle_8", u"ggxh"_s);
    addNames("ddlb_5", u"spdw"_s, SQLCA.selectTexts(u"SELECT ggdw FROM stock_ggdw"_s),
             u"提示：此栏填写单品计量单位，例如：个、只、盒。新计量单位直接填写。"_s);
    addText("sle_9", u"spys"_s);
    addText("sle_1", u"demo"_s);
    addColumn();
    addChoice("ddlb_6", u"cbjflag"_s, {u"加权平均"_s});
    auto *purchasePrice =
        addNumber("sle_2", u"spjj"_s,
                  u"提示：此栏填写商品最新进货价格，可由进货单自动更新。\r"
                  "销售单中成本价一栏就是指最新进货价，可以通过用户操作权限设置是否允许查询成本价。"_s);
    addNumber("sle_3", u"spsj1"_s, salePrice);
    addNumber("sle_4", u"spsj2"_s, salePrice);
    addNumber("sle_5", u"spsj3"_s, salePrice);
    addNumber("sle_6", u"kcslmin"_s, u"提示：此栏填写商品最低库存警示下限。"_s);
    form->setRowVisible(purchasePrice, !costPricesHidden());
    showEntry();
    name->setFocus();

    body->addWidget(barcodes);
    if (row >= 0)
        barcodes->read(entry.value(0, u"id"_s));
    connect(barcodes, &BarcodeList::countChanged, hint, &HintLine::say);
    connect(barcodes, &DataWindow::clicked, this, [this] { hint->say(hintOf(*barcodes->focusProxy())); });
}

/** Characters that no field takes, such as a barcode scanned while a button has the focus, go to the barcode list. */
void w_spmc_temp::keyPressEvent(QKeyEvent *event)
{
    // A key that opens a cell of the barcode list also arrives here. It has been typed into the cell already.
    if (!isCharacter(*event) || barcodes->isAncestorOf(focusWidget()))
        return CatalogueEditor::keyPressEvent(event);
    barcodes->goToFreeRow();
    barcodes->setFocus();
    QCoreApplication::sendEvent(focusWidget(), event);
}

QString w_spmc_temp::hintOf(const QWidget &control) const
{
    if (!barcodes->isAncestorOf(&control))
        return CatalogueEditor::hintOf(control);
    return u"提示：如果使用条形码开单功能，请保持条形码唯一，一个条形码仅对应一个商品名称。\r"
           "按Del键删除一行条形码，"_s +
           barcodes->countText();
}

void w_spmc_temp::acceptText()
{
    CatalogueEditor::acceptText();
    barcodes->acceptText();
}

void w_spmc_temp::updateDocuments(const QString &before)
{
    for (const QString &lines : {u"ware_sales"_s, u"ware_stock"_s})
        SQLCA.execute(u"UPDATE %1 SET spmc = ?, spbh = ?, spys = ?, ggxh = ?, ggdw = ? WHERE "_s.arg(lines) +
                          isOfProduct(lines),
                      entry.value(0, u"spmc"_s), entry.value(0, u"spbh"_s), entry.value(0, u"spys"_s),
                      entry.value(0, u"ggxh"_s), entry.value(0, u"spdw"_s), before, before, number);
}

void w_spmc_temp::storeRelated()
{
    barcodes->write(entry.text(0, u"spmc"_s), entry.text(0, u"spbh"_s));
    afterProductsChanged();
}
