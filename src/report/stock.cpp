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
    std::optional<Decimal> quantity; // nothing: no document has it
    QDate sold;
    QStringList texts = {}; // its name; in detail also its number, specification, colour and warehouse
    bool isVague = false;
    StockWorth worth;
};
struct Product {
    std::optional<Decimal> spjj;
    Decimal kcslmin;
};

constexpr QChar gap(31); // between the texts of a detail, which are read and compared as one
const QString detail = u"spmc || char(31) || coalesce(spbh, '') || char(31) || coalesce(ggxh, '') || char(31) || "
                       "coalesce(spys, '') || char(31) || coalesce(mdmc, '')"_s;
} // namespace

void retrieveStock(DataStore &list, const StockQuery &query)
{
    const bool inDetail = list.definition().column(u"mdmc") >= 0;
    const QString key = inDetail ? detail : u"spmc"_s;
    std::optional<ConsistentRead> reading(std::in_place);
    const auto purchases = SQLCA.select<QString, Decimal, Decimal>(
        u"SELECT %1, jhsl, spjj FROM ware_stock WHERE spmc LIKE ? ORDER BY rq DESC, bh DESC, idbh DESC"_s.arg(key),
        query.spmc);
    const auto sales = SQLCA.select<QString, Decimal, QDate>(
        u"SELECT %1, sum(xssl), max(iif(types = '销售', rq, NULL)) FROM ware_sales WHERE spmc LIKE ? GROUP BY 1"_s.arg(
            key),
        query.spmc);
    const auto products = SQLCA.select<QString, std::optional<Decimal>, Decimal>(
        u"SELECT spmc, max(spjj), max(kcslmin) FROM commod GROUP BY spmc"_s);
    reading.reset();

    std::unordered_map<QString, Stock> stocks;
    for (const auto &[of, jhsl, spjj] : purchases) {
        auto &quantity = stocks[of].quantity;
        quantity = quantity.value_or(0) + jhsl;
    }
    for (const auto &[of, xssl, sold] : sales) {
        Stock &stock = stocks[of];
        stock.quantity = (stock.quantity.value_or(0) - xssl).rounded(6);
        stock.sold = sold;
    }
    std::unordered_map<QString, Product> catalogue;
    for (const auto &[spmc, spjj, kcslmin] : products) {
        catalogue[spmc] = {spjj, kcslmin};
        if (!inDetail)
            stocks[spmc]; // listed without any document, too
    }

    std::unordered_map<QString, QDate> lastSale; // by name and warehouse
    const auto place = [](const Stock &stock) { return stock.texts.first() + gap + stock.texts.last(); };
    std::unordered_multimap<QString, StockWorth *> vague; // by name
    for (auto &[of, stock] : stocks) {
        stock.texts = of.split(gap);
        stock.worth = StockWorth(stock.quantity.value_or(0));
        stock.isVague = stock.texts.first(std::min(query.texts, stock.texts.size())).contains(QString());
        if (stock.isVague)
            vague.emplace(stock.texts.first(), &stock.worth);
        QDate &last = lastSale[place(stock)];
        last = std::max(last, stock.sold);
    }
    for (const auto &[of, jhsl, spjj] : purchases) {
        Stock &stock = stocks[of];
        if (!stock.isVague)
            stock.worth.add(jhsl, spjj);
        const auto [first, last] = vague.equal_range(stock.texts.first());
        for (auto other = first; other != last; ++other)
            other->second->add(jhsl, spjj);
    }

    std::vector<std::vector<Value>> rows;
    for (const auto &[of, stock] : stocks) {
        if (query.mdmc && stock.texts.last() != *query.mdmc)
            continue;
        const Product &product = catalogue[stock.texts.first()];
        const QDate last = lastSale[place(stock)];
        std::vector<Value> &row = rows.emplace_back(stock.texts.begin(), stock.texts.end());
        row.insert(row.end(), {stock.quantity, product.spjj, stock.worth.total(),
                               last.isValid() ? Value(int(last.daysTo(today()))) : Value(), product.kcslmin});
    }
    list.setRows(rows);
}
