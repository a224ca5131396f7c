#pragma once
#include "runtime/value.h"

struct str_product {
    QString spmc, splb, spbh, ggxh, spys, spdw, demo;
    std::optional<Decimal> spjj, spsj1, spsj2, spsj3, kcslmin;
};

struct str_party {
    QString khmc, flag, address, tel, fax, linkman, bank, tax, demo;
};

/** What a window hands to the pop-up that it opens, beside the parameter. Pop-ups copy what they need when they open.
 */
struct str_find {
    QString keyword; // "%", what the operator typed, "%"; for barcodes and prices the product's name
    str_product product;
    int row = -1; // the product's row in the catalogue
    str_party party;
    QString spmc, spbh, mdmc, spys, ggxh; // whose stock is looked into, and between which days
    QDateTime date_from, date_to;
};
inline str_find window_parm;
