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
    QStringList texts;               // its name; in detail also number, specification, colour and warehouse
    std::optional<Decimal> quantity; // nothing: no document has it
    QDate sold;                      // the last time
    StockWorth worth;
};
using Stocks = std::unordered_map<QString, Stock>; // by their texts, joined

/** What the database knows of some goods. */
struct Books {
    /** Of which stock, how many, at what price; the newest first. */
    std::vector<std::tuple<QString, Decimal, Decimal>> purchases;
    /** Of which stock, how many in all, the last day. */
    std::vector<std::tuple<QString, Decimal, QDate>> sales;
    /** The catalogue: of which product, price, least stock. */
    std::vector<std::tuple<QString, std::optional<Decimal>, Decimal>> products;
};

constexpr QChar gap(31); // joins the texts: one is read and compared faster than five

Books read(const QStringList &texts, const QString &spmc)
{
    QString stock = texts.first();
    for (const QString &text : texts.sliced(1))
        stock += u" || char(31) || coalesce(%1, '')"_s.arg(text);
    const QString products = // in detail, those that share a name are told apart by their numbers
        texts.size() == 1 ? u"SELECT spmc, max(spjj), max(kcslmin) FROM commod GROUP BY spmc"_s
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
            stocks[spmc]; // listed without any document, too
    for (const auto &[of, jhsl, spjj] : books.purchases) {
        auto &quantity = stocks[of].quantity;
        quantity = quantity.value_or(0) + jhsl;
    }
    for (const auto &[of, xssl, sold] : books.sales) {
        Stock &stock = stocks[of];
        stock.quantity = (stock.quantity.value_or(0) - xssl).rounded(6);
        stock.sold = sold;
    }
    for (auto &[of, stock] : stocks)
        stock.texts = of.split(gap);
    return stocks;
}

/** Any sale of a product from a warehouse counts for all its details there. */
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

/** By the purchases. A detail that lacks one of its first texts may be any of its product. */
void value(Stocks &stocks, const Books &books, qsizetype texts)
{
    const auto isVague = [texts](const Stock &stock) {
        return stock.texts.first(std::min(texts, stock.texts.size())).contains(QString());
    };
    std::unordered_multimap<QString, StockWorth *> vague; // by name
    for (auto &[of, stock] : stocks) {
        stock.worth = StockWorth(stock.quantity.value_or(0));
        if (isVague(stock))
            vague.emplace(stock.texts.first(), &stock.worth);
    }
    for (const auto &[of, jhsl, spjj] : books.purchases) {
        Stock &stock = stocks[of];
        const auto [first, last] = vague.equal_range(stock.texts.first());
        for (auto other = first; other != last; ++other)
            other->second->add(jhsl, spjj);
        if (first == last || !isVague(stock))
            stock.worth.add(jhsl, spjj);
    }
}

/** Those of one warehouse or of all. What a list's own order finds equal, it leaves as it stands here. */
std::vector<const Stock *> inOrder(const Stocks &stocks, const std::optional<QString> &mdmc)
{
    std::vector<const Stock *> listed;
    for (const auto &[of, stock] : stocks)
        if (!mdmc || stock.texts.last() == *mdmc)
            listed.push_back(&stock);
    std::ranges::sort(listed, {}, &Stock::texts);
    return listed;
}

void show(DataStore &list, const QStringList &texts, const std::vector<const Stock *> &stocks, const Books &books)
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
    list.setRows(rows, texts + QStringList{u"sl"_s, u"spjj"_s, u"je"_s, u"days"_s, u"kcslmin"_s});
}
} // namespace

void retrieveStock(DataStore &list, const StockQuery &query)
{
    const bool inDetail = list.definition().column(u"mdmc") >= 0;
    const QStringList texts =
        inDetail ? QStringList{u"spmc"_s, u"spbh"_s, u"ggxh"_s, u"spys"_s, u"mdmc"_s} : QStringList{u"spmc"_s};
    const Books books = read(texts, query.spmc);
    Stocks stocks = countUp(books, inDetail);
    shareLastSales(stocks);
    value(stocks, books, query.texts);
    show(list, texts, inOrder(stocks, query.mdmc), books);
}
