#pragma once
#include "runtime/decimal.h"

Decimal stockOf(const QString &spmc); // quantity bought minus quantity sold

/**
 * Values a stock by the latest purchases that it can come from. Example: 3 pieces were bought at 10, then 4 at 12. The
 * 5 that are left are worth 4 * 12 + 1 * 10.
 */
class StockWorth
{
public:
    StockWorth() = default;
    explicit StockWorth(Decimal stock) : uncovered(stock) {}
    bool add(Decimal bought, Decimal price); // newest purchase first; false if the stock is already covered
    Decimal total() const { return worth; }

private:
    Decimal uncovered, worth;
};

/**
 * Returns what one unit of a product cost: the average price of the latest purchases that the present stock can come
 * from. Without stock, returns the catalogue's purchase price.
 */
Decimal f_cbj_info(const QString &spmc);
