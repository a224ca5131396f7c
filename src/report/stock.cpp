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
using Stocks = std::unordered_map<QString, Stock>;                    // by their texts, joined
using Purchases = std::vector<std::tuple<QString, Decimal, Decimal>>; // of which stock, how many, at what price

constexpr QChar gap(31); // joins the texts: one is read and compared faster than five
const QString detail = u"spmc || char(31) || coalesce(spbh, '') || char(31) || coalesce(ggxh, '') || char(31) || "
                       "coalesce(spys, '') || char(31) || coalesce(mdmc, '')"_s;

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

/** By the purchases, the newest first. A detail that lacks one of its first texts may be any of its product. */
void value(Stocks &stocks, const Purchases &purchases, qsizetype texts)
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
    for (const auto &[of, jhsl, spjj] : purchases) {
        Stock &stock = stocks[of];
        const auto [first, last] = vague.equal_range(stock.texts.first());
        for (auto other = first; other != last; ++other)
            other->second->add(jhsl, spjj);
        if (first == last || !isVague(stock))
            stock.worth.add(jhsl, spjj);
    }
}
} // namespace

void retrieveStock(DataStore &list, const StockQuery &query)
{
    const bool inDetail = list.definition().column(u"mdmc") >= 0;
    const QString of = inDetail ? detail : u"spmc"_s;
    std::optional<ConsistentRead> reading(std::in_place);
    const Purchases purchases = SQLCA.select<QString, Decimal, Decimal>(
        u"SELECT %1, jhsl, spjj FROM dated_ware_stock WHERE spmc LIKE ? ORDER BY day DESC, bh DESC, idbh DESC"_s.arg(
            of),
        query.spmc);
    const auto sales = SQLCA.select<QString, Decimal, QDate>(
        u"SELECT %1, sum(xssl), max(iif(types = '销售', rq, NULL)) FROM ware_sales WHERE spmc LIKE ? GROUP BY 1"_s.arg(
            of),
        query.spmc);
    const auto products = SQLCA.select<QString, std::optional<Decimal>, Decimal>(
        u"SELECT spmc, max(spjj), max(kcslmin) FROM commod GROUP BY spmc"_s);
    reading.reset();

    Stocks stocks;
    for (const auto &[of, jhsl, spjj] : purchases) {
        auto &quantity = stocks[of].quantity;
        quantity = quantity.value_or(0) + jhsl;
    }
    for (const auto &[of, xssl, sold] : sales) {
        Stock &stock = stocks[of];
        stock.quantity = (stock.quantity.value_or(0) - xssl).rounded(6);
        stock.sold = sold;
    }
    std::unordered_map<QString, std::pair<std::optional<Decimal>, Decimal>> catalogue;
    for (const auto &[spmc, spjj, kcslmin] : products) {
        catalogue[spmc] = {spjj, kcslmin};
        if (!inDetail)
            stocks[spmc]; // listed without any document, too
    }
    for (auto &[of, stock] : stocks)
        stock.texts = of.split(gap);
    shareLastSales(stocks);
    value(stocks, purchases, query.texts);

    std::vector<const Stock *> listed;
    for (const auto &[of, stock] : stocks)
        if (!query.mdmc || stock.texts.last() == *query.mdmc)
            listed.push_back(&stock);
    std::ranges::sort(listed, {}, &Stock::texts); // what a list's own order finds equal, it leaves as it stands

    const QDate day = today();
    std::vector<std::vector<Value>> rows;
    for (const Stock *stock : listed) {
        const auto &[spjj, kcslmin] = catalogue[stock->texts.first()];
        std::vector<Value> &row = rows.emplace_back(stock->texts.begin(), stock->texts.end());
        for (const Value &figure :
             {Value(stock->quantity), Value(spjj), Value(stock->worth.total()),
              stock->sold.isValid() ? Value(int(stock->sold.daysTo(day))) : Value(), Value(kcslmin)})
            row.push_back(figure);
    }
    list.setRows(rows);
}
