#pragma once
#include "runtime/value.h"

class DataWindow;

/** A product as a pop-up found it in the catalogue. */
struct ChosenProduct {
    QString spmc = {}, spbh = {}, ggxh = {}, spdw = {}, spys = {}, splb = {};
    std::optional<Decimal> spjj = {}, spsj1 = {};
    QString sptm = {}; // that was scanned
};

QStringList partyNames(const QString &flag = {}); // of customers, suppliers, items of income and expense, or all

/** Whether a text is no name in the catalogue but a part of one, or of a product's number. A product that is named
 * whole is settled, whatever others hold its name: it has brought its data into its line. */
bool isPartOfProduct(const QString &typed);

// Each opens its list and answers with what the operator took; nothing when he went back.

/** By a part of the name or number. The number tells which of several that have the whole name stands there now. */
std::optional<ChosenProduct> chooseProduct(const QString &typed, const QString &spbh);
std::optional<Value> chooseBarcode(const QString &spmc);
std::optional<Value> chooseSalePrice(const QString &spmc);
std::optional<Value> chooseCostPrice(const QString &spmc);

/**
 * What Enter makes of a party's name, wherever one is typed: a part of a name lists those that hold it, and an empty
 * one lists all. Nothing: the operator went back to his text, which the next Enter takes for a new name.
 */
std::optional<QString> chooseParty(const QString &name);

/** Asks for a keyword and goes to the first row that has it: a part of spmc or khmc, or the whole bh. */
void locateRow(DataWindow *list, const QString &column);
