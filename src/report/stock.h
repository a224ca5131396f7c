#pragma once
#include <QString>
#include <optional>

class DataStore;

/** Of which goods a list shows the stock. */
struct StockQuery {
    QString spmc = QStringLiteral("%"); // as LIKE compares names
    std::optional<QString> mdmc = {};   // of one warehouse
    qsizetype texts = 5; // where one of a detail's first texts is missing, any purchase of its product covers it
};

/**
 * Fills a list with what is in stock, what it is worth, and the days since it was last sold. A list with the column
 * "mdmc" shows each detail of a product in each warehouse, any other the products by name.
 */
void retrieveStock(DataStore &list, const StockQuery &query = {});
