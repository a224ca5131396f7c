#include "temp/picklist.h"

using namespace Qt::StringLiterals;

const PickListKind PickListKind::products{u"dw_ware_stock_spmc_find"_s, u"选择商品"_s, Anywhere, {}};
const PickListKind PickListKind::barcodes{u"dw_ware_stock_sptm_find"_s, u"选择条形码"_s, None, {}};
const PickListKind PickListKind::parties{u"dw_gysml_find"_s, u"选择客户、供货商"_s, Beginning, {}};
const PickListKind PickListKind::salePrices{u"dw_commod_lsjchoose"_s, u"选择销售价格"_s, None,
                                            u"商品目录中没有找到符合条件的商品信息！"_s};
const PickListKind PickListKind::costPrices{u"dw_commod_cbjchoose"_s, u"选择进货价格"_s, None,
                                            u"没有找到符合条件的进货记录！"_s};
