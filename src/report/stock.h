#pragma once
#include <QString>
#include <optional>

class DataStore;

/**
 * Selects the stock that retrieveStock() lists. A detail is the stock of one combination of name, number,
 * specification, colour and warehouse. A list by product name needs the default values.
 */
struct StockQuery {
    QString spmc = QStringLiteral("%"); // a LIKE pattern for the name
    std::optional<QString> mdmc = {};   // one warehouse; all, if there is no value
    /**
     * How many of the five texts of a detail, from the name on, must be filled in for it to be valued by its own
     * purchases. If one of them is empty, the detail is valued by all purchases of the product.
     */
    qsizetype textsNeeded = 5;
};

/**
 * Fills a list with the quantities in stock, their worth and the days since the last sale. A list with the column
 * "mdmc" gets a row for each detail, any other list a row for each product name.
 */
void retrieveStock(DataStore &list, const StockQuery &query = {});
