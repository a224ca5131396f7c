#pragma once
#include <QString>
#include <optional>

class DataStore;

/**
 * Selects the stock that retrieveStock() lists. A detail is the stock of one combination of name, number,
 * specification, colour and warehouse.
 */
struct StockQuery {
    QString spmc = QStringLiteral("%"); // a LIKE pattern for the name; a list without details has all products
    std::optional<QString> mdmc = {};   // one warehouse; all, if there is no value
    /**
     * How many of these five texts, from the name on, must be filled in for a detail to be valued by its own purchases.
     * If one of them is empty, the detail is valued by all purchases of the product.
     */
    qsizetype textsNeeded = 5;
};

/**
 * Fills a list with the quantities in stock, their worth and the days since the last sale. A list with the column
 * "mdmc" gets a row for each detail, any other list a row for each product name.
 */
void retrieveStock(DataStore &list, const StockQuery &query = {});
