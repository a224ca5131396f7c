#include "report/stock.h"
#include "datawindow/datastore.h"
#include "runtime/clock.h"
#include "runtime/sqlca.h"
#include "trading/f_cbj_info.h"
#include <algorithm>
#include <unordered_map>

using namespace Qt::StringLiterals;

namespace
{
struct Stock {
    QStringList texts;               // the name; of a detail also number, specification, colour and warehouse
    std::optional<Decimal> quantity; // no value for a product without documents
    QDate sold;                      // the day of the last sale
    StockWorth worth;
};
using Stocks = std::unordered_map<QString, Stock>; // the key is Stock::texts, joined by `gap`

/** What read() takes from the database. Each "key" is a key of Stocks. */
struct Books {
    /** The lines of purchases, purchase returns and the opening stock, the newest first: key, quantity, price. */
    std::vector<std::tuple<QString, Decimal, Decimal>> purchases;
    /** What was sold, less returns: key, quantity, day of the last sale. */
    std::vector<std::tuple<QString, Decimal, QDate>> sales;
    /** The catalogue: name (in detail with the number, if several products share the name), price, minimum stock. */
    std::vector<std::tuple<QString, std::optional<Decimal>, Decimal>> products;
};

constexpr QChar gap(31); // joins the texts of a stock, since one text is read and compared faster than five

Books read(const QStringList &columns, const QString &spmc)
{
    QString stock = columns.first();
    for (const QString &column : columns.sliced(1))
        stock += u" || char(31) || coalesce(%1, '')"_s.arg(column);
    const QString products = // in detail, products that share a name are told apart by their numbers
        columns.size() == 1 ? u"SELECT spmc, max(spjj), max(kcslmin) FROM commod GROUP BY spmc"_s
                            : u"SELECT spmc || iif((SELECT COUNT(*) FROM commod WHERE spmc = product.spmc) < 2, '', "
                              "char(31) || coalesce(spbh, '')), spjj, kcslmin FROM commod AS product"_s;
    const ConsistentRead reading;
    return {SQLCA.select<QString, Decimal, Decimal>(u"SELECT %1, jhsl, spjj FROM dated_ware_stock WHERE spmc LIKE ? "
                                                    "ORDER BY day DESC, bh DESC, idbh DESC"_s.arg(stock),
                                                    spmc),
            SQLCA.select<QString, Decimal, QDate>(u"SELECT %1, sum(xssl), max(iif(types = '销售', rq, NULL)) "
                                                  "FROM ware_sales WHERE spmc LIKE ? GROUP BY 1"_s.arg(stock),
                                                  spmc),
            SQLCA.select<QString, std::optional<Decimal>, Decimal>(products)};
}

Stocks countUp(const Books &books, bool inDetail)
{
    Stocks stocks;
    if (!inDetail)
        for (const auto &[spmc, spjj, kcslmin] : books.products)
            stocks[spmc]; // also lists products without any document
    for (const auto &[of, jhsl, spjj] : books.purchases) {
        auto &quantity = stocks[of].quantity;
        quantity = quantity.value_or(0) + jhsl;
    }
    for (const auto &[of, xssl, sold] : books.sales) {
        Stock &stock = stocks[of];
        stock.quantity = (stock.quantity.value_or(0) - xssl).rounded(6); // SQLite's sum() adds inexact numbers
        stock.sold = sold;
    }
    for (auto &[of, stock] : stocks)
        stock.texts = of.split(gap);
    return stocks;
}

/** Gives all details of a product in a warehouse the day on which any of them was last sold there. */
void shareLastSales(Stocks &stocks)
{
    std::unordered_map<QString, QDate> sold;
    const auto place = [](const Stock &stock) { return stock.texts.first() + gap + stock.texts.last(); };
    for (const auto &[of, stock] : stocks) {
        QDate &last = sold[place(stock)];
        last = std::max(last, stock.sold);
    }
    for (auto &[of, stock] : stocks)
        stock.sold = sold[place(stock)];
}

/** Works out what each stock is worth from the purchases; for textsNeeded, see StockQuery. */
void value(Stocks &stocks, const Books &books, qsizetype textsNeeded)
{
    const auto lacksTexts = [textsNeeded](const Stock &stock) {
        return stock.texts.first(std::min(textsNeeded, stock.texts.size())).contains(QString());
    };
    // The stocks that are valued by all purchases of their product. The key is the product's name.
    std::unordered_multimap<QString, StockWorth *> byProduct;
    for (auto &[of, stock] : stocks) {
        stock.worth = StockWorth(stock.quantity.value_or(0));
        if (lacksTexts(stock))
            byProduct.emplace(stock.texts.first(), &stock.worth);
    }
    for (const auto &[of, jhsl, spjj] : books.purchases) {
        Stock &stock = stocks[of];
        const auto [first, last] = byProduct.equal_range(stock.texts.first());
        for (auto other = first; other != last; ++other)
            other->second->add(jhsl, spjj);
        if (first == last || !lacksTexts(stock)) // the first test is the quicker one
            stock.worth.add(jhsl, spjj);
    }
}

/**
 * Returns the stocks of one warehouse, or of all, ordered by their texts. The list then sorts them by its own
 * criterion, and keeps this order among equal ones.
 */
std::vector<const Stock *> inOrder(const Stocks &stocks, const std::optional<QString> &mdmc)
{
    std::vector<const Stock *> listed;
    for (const auto &[of, stock] : stocks)
        if (!mdmc || stock.texts.last() == *mdmc)
            listed.push_back(&stock);
    std::ranges::sort(listed, {}, &Stock::texts);
    return listed;
}

void show(DataStore &list, const QStringList &columns, const std::vector<const Stock *> &stocks, const Books &books)
{
    std::unordered_map<QString, std::pair<std::optional<Decimal>, Decimal>> catalogue;
    for (const auto &[product, spjj, kcslmin] : books.products)
        catalogue[product] = {spjj, kcslmin};
    const QDate day = today();
    std::vector<std::vector<Value>> rows;
    for (const Stock *stock : stocks) {
        const QString &name = stock->texts.first();
        const auto &[spjj, kcslmin] = catalogue[catalogue.contains(name) ? name : name + gap + stock->texts.value(1)];
        const Value days = stock->sold.isValid() ? Value(int(stock->sold.daysTo(day))) : Value();
        std::vector<Value> &row = rows.emplace_back(stock->texts.begin(), stock->texts.end());
        row.insert(row.end(), {stock->quantity, spjj, stock->worth.total(), days, kcslmin});
    }
    list.setRows(rows, columns + QStringList{u"sl"_s, u"spjj"_s, u"je"_s, u"days"_s, u"kcslmin"_s});
}
} // namespace

void retrieveStock(DataStore &list, const StockQuery &query)
{
    const bool inDetail = list.definition().column(u"mdmc") >= 0;
    const QStringList columns =
        inDetail ? QStringList{u"spmc"_s, u"spbh"_s, u"ggxh"_s, u"spys"_s, u"mdmc"_s} : QStringList{u"spmc"_s};
    const Books books = read(columns, query.spmc);
    Stocks stocks = countUp(books, inDetail);
    shareLastSales(stocks);
    value(stocks, books, query.textsNeeded);
    show(list, columns, inOrder(stocks, query.mdmc), books);
}
