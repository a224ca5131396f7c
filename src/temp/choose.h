#pragma once
#include "runtime/value.h"

class DataWindow;

/** The data of a product that was picked from a list, typed or scanned. */
struct FoundProduct {
    QString spmc = {}, spbh = {}, ggxh = {}, spdw = {}, spys = {}, splb = {};
    std::optional<Decimal> spjj = {}, spsj1 = {};
    QString sptm = {}; // the scanned barcode; if it is unknown, all other members are empty
};

/** Returns the names of the parties of one kind (客户, 供货商 or 收支科目), or of all parties. */
QStringList partyNames(const QString &flag = {});

/**
 * True if the operator should choose from a list: typed is a part of a product's name or number, or a name that several
 * products share. False for the whole name of a single product, even if longer names contain it.
 */
bool needsProductChoice(const QString &typed);

// Each of these opens a pick list and returns the operator's choice, or nothing if he made none.

/** Lists the products whose name or number contains typed, or whose barcode it is. If typed is the whole name of
 * several products, the one with the number spbh is preselected. */
std::optional<FoundProduct> chooseProduct(const QString &typed, const QString &spbh);
std::optional<Value> chooseBarcode(const QString &spmc);
std::optional<Value> chooseSalePrice(const QString &spmc);
std::optional<Value> chooseCostPrice(const QString &spmc);

/**
 * Completes the name of a party when Enter is pressed in its field. For a part of a name it lists the parties that
 * contain it, for an empty text all, and returns the operator's choice. Any other name is returned as it is.
 * Returns nothing if the operator closed the list without a choice; the next Enter then accepts his text as a new name.
 */
std::optional<QString> chooseParty(const QString &name);

/** Asks for a keyword and makes the first row current whose column contains it, or the list's first row if there is
 * none. The column is spmc, khmc or bh; a bh must equal the keyword. */
void locateRow(DataWindow *list, const QString &column);
