#pragma once
#include "runtime/value.h"
#include "runtime/window.h"

/** A product as a pop-up found it in the catalogue. */
struct ChosenProduct {
    QString spmc, spbh, ggxh, spdw, spys;
    std::optional<Decimal> spjj, spsj1;
    QString sptm = {}; // that was scanned
};

/**
 * A window that pop-ups serve. A pop-up hands over what was chosen, and the opener decides what to do with it.
 * False: this window doesn't take such a thing.
 */
class PopupOpener
{
public:
    virtual ~PopupOpener() = default;
    virtual bool takeProduct(const ChosenProduct &) { return false; } // into the current line
    /** Into a new line. Without a name: the barcode is unknown, and the line stays empty for the operator to fill. */
    virtual bool takeScannedProduct(const ChosenProduct &) { return false; }
    virtual bool takeBarcode(const QString & /*sptm*/) { return false; }
    virtual bool takeSalePrice(Decimal) { return false; }
    virtual bool takeCostPrice(Decimal) { return false; }
    virtual bool takeParty(const QString & /*khmc*/) { return false; }
    virtual bool printa4() { return false; } // prints the document that the print choice was opened for
};

/** The window that opened a pop-up, by the name it gave; null when it has gone or takes nothing from pop-ups. */
inline PopupOpener *popupOpener(const QString &name) { return dynamic_cast<PopupOpener *>(openedWindow(name)); }
