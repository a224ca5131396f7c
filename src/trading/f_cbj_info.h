#pragma once
#include "runtime/decimal.h"

Decimal stockOf(const QString &spmc); // what was bought less what was sold

/** What a stock is worth: the latest purchases that it can come from, each at its own price. */
class StockWorth
{
public:
    StockWorth() = default;
    explicit StockWorth(Decimal stock) : uncovered(stock) {}
    bool add(Decimal bought, Decimal price); // the newest purchase first; false: it and older ones don't count
    Decimal total() const { return worth; }

private:
    Decimal uncovered, worth;
};

/**
 * What one unit of a product cost: the average price of the latest purchases that the present stock can come from.
 * Without stock, the catalogue's purchase price.
 */
Decimal f_cbj_info(const QString &spmc);
