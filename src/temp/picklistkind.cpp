#include "datawindow/datastore.h"
#include "temp/picklist.h"
#include "temp/popup_opener.h"

using namespace Qt::StringLiterals;

static bool takeProduct(PopupOpener &opener, const DataStore &rows, int row)
{
    return opener.takeProduct({.spmc = rows.text(row, u"spmc"_s),
                               .spbh = rows.text(row, u"spbh"_s),
                               .ggxh = rows.text(row, u"ggxh"_s),
                               .spdw = rows.text(row, u"spdw"_s),
                               .spys = rows.text(row, u"spys"_s),
                               .spjj = rows.number(row, u"spjj"_s),
                               .spsj1 = rows.number(row, u"spsj1"_s)});
}

static bool takeBarcode(PopupOpener &opener, const DataStore &rows, int row)
{
    return opener.takeBarcode(rows.text(row, u"sptm"_s));
}

static bool takeParty(PopupOpener &opener, const DataStore &rows, int row)
{
    return opener.takeParty(rows.text(row, u"khmc"_s));
}

// The price lists close after any choice, also one that the opener doesn't take.
static bool takeSalePrice(PopupOpener &opener, const DataStore &rows, int row)
{
    opener.takeSalePrice(rows.number(row, u"spsj"_s).value_or(0));
    return true;
}

static bool takeCostPrice(PopupOpener &opener, const DataStore &rows, int row)
{
    opener.takeCostPrice(rows.number(row, u"spjj"_s).value_or(0));
    return true;
}

const PickListKind PickListKind::products{u"dw_ware_stock_spmc_find"_s, u"选择商品"_s, Anywhere, {}, takeProduct};
const PickListKind PickListKind::barcodes{u"dw_ware_stock_sptm_find"_s, u"选择条形码"_s, None, {}, takeBarcode};
const PickListKind PickListKind::parties{u"dw_gysml_find"_s, u"选择客户、供货商"_s, Beginning, {}, takeParty};
const PickListKind PickListKind::salePrices{u"dw_commod_lsjchoose"_s, u"选择销售价格"_s, None,
                                            u"商品目录中没有找到符合条件的商品信息！"_s, takeSalePrice};
const PickListKind PickListKind::costPrices{u"dw_commod_cbjchoose"_s, u"选择进货价格"_s, None,
                                            u"没有找到符合条件的进货记录！"_s, takeCostPrice};
