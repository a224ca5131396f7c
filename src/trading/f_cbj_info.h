#pragma once
#include "runtime/decimal.h"
#include <map>
#include <vector>

Decimal stockOf(const QString &spmc); // quantity bought minus quantity sold

/**
 * Values a stock by the latest purchases that it can come from. Example: 3 pieces were bought at 10, then 4 at 12. The
 * 5 that are left are worth 4 * 12 + 1 * 10. Goods that were sent back to the supplier are taken for the last ones that
 * were bought at the same price, and cover a stock only where no others do.
 */
class StockWorth
{
public:
    StockWorth() = default;
    explicit StockWorth(Decimal stock) : uncovered(stock) {}
    /** Adds a purchase, the newest first. If it is a return, bought is negative. Returns false if the stock is already
     * covered. */
    bool add(Decimal bought, Decimal price);
    Decimal total() const;

private:
    Decimal uncovered, worth;
    std::map<Decimal, Decimal> returned;           // by price: quantities whose purchase is still to come
    std::vector<std::pair<Decimal, Decimal>> gone; // quantity and price of what was bought and sent back
};

/**
 * Returns what one unit of a product cost: the average price of the latest purchases that the present stock can come
 * from. Without stock, returns the catalogue's purchase price.
 */
Decimal f_cbj_info(const QString &spmc);
