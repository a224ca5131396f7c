#pragma once
#include "runtime/value.h"

/** A product as a pop-up found it in the catalogue. */
struct ChosenProduct {
    QString spmc, spbh, sptm, ggxh, spdw, spys;
    std::optional<Decimal> spjj, spsj1;
};

/**
 * A window that pop-ups serve. A pop-up hands over what was chosen, and the opener decides what to do with it.
 * False: this window doesn't take such a thing.
 */
class PopupOpener
{
public:
    virtual ~PopupOpener() = default;
    virtual bool takeProduct(const ChosenProduct &) { return false; }        // into the current line
    virtual bool takeScannedProduct(const ChosenProduct &) { return false; } // into a new line
    virtual bool takeBarcode(const QString & /*sptm*/) { return false; }
    virtual bool takeSalePrice(Decimal) { return false; }
    virtual bool takeCostPrice(Decimal) { return false; }
    virtual bool takeParty(const QString & /*khmc*/) { return false; }
};
