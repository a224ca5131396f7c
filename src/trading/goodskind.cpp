#include "trading/goodskind.h"
#include "temp/choose.h"

using namespace Qt::StringLiterals;

static const GoodsSide sales{
    .lines = u"ware_sales"_s,
    .quantity = u"xssl"_s,
    .price = u"spsj"_s,
    .amount = u"xsje"_s,
    .cost = u"xscb"_s,
    .party = u"客户"_s,
    .partyCaption = u"客户名称(&K)"_s,
    .noParty = u"先选择客户名称!"_s,
    .hasScanButton = true,
    .secret = {u"xscb"_s},
    .headerFailed = QMessageBox::Information,
    .savingFailed = QMessageBox::Warning,
};

static const GoodsSide purchases{
    .lines = u"ware_stock"_s,
    .quantity = u"jhsl"_s,
    .price = u"spjj"_s,
    .amount = u"ysje"_s,
    .cost = u"spjj"_s,
    .party = u"供货商"_s,
    .partyCaption = u"供货商(&K)"_s,
    .noParty = u"先选择供货商!"_s,
    .hasScanButton = false,
    .secret = {u"spjj"_s, u"ysje"_s},
    .headerFailed = QMessageBox::Critical,
    .savingFailed = QMessageBox::Critical,
};

static const CellCheck named{u"spmc"_s, u"行商品名称不能空缺!"_s};
static std::vector<CellCheck> soldChecks(const QString &incomplete)
{
    return {named, {u"xssl"_s, incomplete}, {u"spsj"_s, incomplete}, {u"xscb"_s, incomplete}};
}
static const std::vector<CellCheck> boughtChecks{
    named, {u"jhsl"_s, u"行数量、价格不能空缺!"_s}, {u"spjj"_s, u"行数量、价格不能空缺!"_s}};
static const std::vector<CellCheck> takenBackChecks{named,
                                                    {u"xssl"_s, u"行退货数量不能空缺!"_s, true},
                                                    {u"spsj"_s, u"行退货价格信息不能空缺!"_s},
                                                    {u"xscb"_s, u"行退货价格信息不能空缺!"_s}};
static const std::vector<CellCheck> sentBackChecks{
    named, {u"spjj"_s, u"行退货价格信息不能空缺!"_s}, {u"jhsl"_s, u"行退货数量不能空缺!"_s, true}};

const std::vector<ColumnHelp> sharedHelp{
    {u"spmc"_s, u"提示：建议商品名称由 品名+规格或货号 组成，规格、进货价、销售价有差异的同名商品应区分开商品名称。\r"
                "输入商品名称关键字可快速查询，新商品名称直接填写，保存后更新下拉选项表。"_s},
    {u"spbh"_s, u"提示：如果使用货号开单功能，请保持货号唯一，一个货号只对应一个商品名称。"_s},
    {u"ggdw"_s, u"提示：此栏填写计量单位，新计量单位直接填写保存后更新下拉选项表。"_s},
    {u"spys"_s, u"提示：此栏填写外观颜色，新颜色名称直接填写。"_s},
    {u"mdmc"_s, u"提示：此栏填写仓库，新仓库名称直接填写保存后更新下拉选项表。"_s},
    {u"ggxh"_s, u"提示：此栏填写规格，新规格名称直接填写。"_s},
};
static const std::vector<ColumnHelp> soldHelp{
    {u"sptm"_s, {}, chooseBarcode},
    {u"spsj"_s, u"提示：双击单价栏选择销售价格，可以在商品目录预先设置销售价格。"_s, chooseSalePrice},
    {u"xscb"_s, u"提示：双击成本价栏选择进货价格，可以通过用户操作权限设置是否允许查询成本价。"_s, chooseCostPrice},
};
static const std::vector<ColumnHelp> boughtHelp{
    {u"spjj"_s, u"提示：此栏填写商品进货价格，可以通过用户操作权限设置是否允许查询成本价。"_s},
};
static const std::vector<ColumnHelp> sentBackHelp{
    {u"spjj"_s, u"提示：双击单价栏选择进货价格，可以通过用户操作权限设置是否允许查询成本价。"_s, chooseCostPrice},
};

static const GoodsWords saleWords{
    .title = u"商品销售单"_s,
    .money = u"实收金额(&R)"_s,
    .noLines = u"请添加销售商品信息!"_s,
    .noPartyForLine = u"先选择客户名称!"_s,
    .surplus = u"收款有结余，结余金额冲减应收帐款!"_s,
    .entry = {u"提示：填写实际收款金额，当收款金额小于金额合计时，差额部分计入应收款。"_s,
              u"销售款未收取，已计入应收帐款!"_s, u"是否打印销售单?"_s, soldChecks(u"行数量、价格不能为空缺!"_s)},
    .editor = {u"提示：填写实际收款金额，当收款金额小于金额合计时，差额部分计入应收款。"_s,
               u"销售货款未收取，已计入应收帐款!"_s, u"是否重新打印销售单"_s, soldChecks(u"行数量、价格不能空缺!"_s)},
    .help = soldHelp,
};

static const GoodsWords salesReturnWords{
    .title = u"销售退货单"_s,
    .money = u"实退金额(&R)"_s,
    .noLines = u"请添加销售退货商品信息!"_s,
    .noPartyForLine = u"请先选择客户名称!"_s,
    .surplus = u"退货款有结余，结余金额计入应收帐款!"_s,
    .entry = {u"提示说明栏：应付金额与实付金额不等时，差额部分冲减应收款。"_s, u"退货款未支付，已冲减应收帐款!"_s,
              u"是否打印退货单?"_s, takenBackChecks},
    .editor = {u"提示：填写实际付款金额，当退款金额小于金额合计时，差额部分冲减应收款。"_s,
               u"退货款未支付，已冲减应收帐款!"_s, u"是否打印退货单?"_s, takenBackChecks},
    .help = soldHelp,
};

static const GoodsWords purchaseWords{
    .title = u"采购进货单"_s,
    .money = u"实付金额(&R)"_s,
    .noLines = u"请添加进货商品信息!"_s,
    .noPartyForLine = u"先选择供货商!"_s,
    .surplus = u"支付款有结余，结余金额冲减应付帐款!"_s,
    .entry = {u"提示：填写实际付款金额，当付款金额小于金额合计时，差额部分计入应付款。"_s,
              u"进货款未支付，已计入应付帐款!"_s, u"是否打印采购进货单?"_s, boughtChecks},
    .editor = {u"提示：填写实际付款金额，当付款金额小于金额合计时，差额部分计入应付款。"_s,
               u"进货款未支付，已计入应付帐款!"_s, u"是否重新打印采购进货单?"_s, boughtChecks},
    .help = boughtHelp,
};

static const GoodsWords purchaseReturnWords{
    .title = u"进货退货单"_s,
    .money = u"实收金额(&R)"_s,
    .noLines = u"请添加采购退货商品信息!"_s,
    .noPartyForLine = u"先选择供货商!"_s,
    .noticeTitle = u"提示"_s,
    .surplus = u"退货款有结余，结余金额计入应付帐款!"_s,
    .entry = {u"提示：填写实际收款金额，当收款金额小于金额合计时，差额部分冲减应付款。"_s,
              u"退货款未收取，已冲减应付帐款!"_s, u"是否打印退货单?"_s, sentBackChecks},
    .editor = {u"提示：填写实际收款金额，当收款金额小于金额合计时，差额部分冲减应付款。"_s,
               u"退货款未收取，已冲减应付帐款!"_s, u"是否打印进货退货单?"_s, sentBackChecks},
    .help = sentBackHelp,
};

static const GoodsWords openingStockWords{
    .title = u"期初库存"_s,
    .entry = {.checks = boughtChecks},
    .newNames = u"提示：新商品名称、新颜色名称、新仓库名称等信息在栏目中直接填写，"
                "保存后可以自动更新至选项列表。输入关键字可快速查询。"_s,
    .closingTitle = u"提示"_s,
};

// clang-format off
//                                types       side       sign new  copies warehouse barcodes price  catalogue
const GoodsKind sale          {u"销售"_s,     sales,      1,   1,  true,  true,     false,  false, {u"spbh"_s, u"spys"_s, u"ggxh"_s},            saleWords};
const GoodsKind salesReturn   {u"销售退货"_s, sales,     -1,  -1,  false, false,    false,  false, {u"spbh"_s, u"spys"_s, u"ggxh"_s},            salesReturnWords};
const GoodsKind purchase      {u"进货"_s,     purchases,  1,   1,  true,  false,    true,   true,  {u"spjj"_s, u"spbh"_s, u"spys"_s},            purchaseWords};
const GoodsKind purchaseReturn{u"库存退货"_s, purchases, -1,  -1,  false, false,    false,  false, {u"spjj"_s, u"spbh"_s, u"spys"_s, u"ggxh"_s}, purchaseReturnWords};
const GoodsKind openingStock  {u"期初库存"_s, purchases,  1,   0,  false, false,    true,   false, {u"spjj"_s, u"spbh"_s, u"spys"_s, u"ggxh"_s}, openingStockWords};
// clang-format on
