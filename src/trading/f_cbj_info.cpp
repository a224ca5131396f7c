#include "trading/f_cbj_info.h"
#include "runtime/sqlca.h"

using namespace Qt::StringLiterals;

Decimal stockOf(const QString &spmc)
{
    return SQLCA.selectValue<Decimal>(u"SELECT round((SELECT total(jhsl) FROM ware_stock WHERE spmc = ?) - "
                                      "(SELECT total(xssl) FROM ware_sales WHERE spmc = ?), 6)"_s,
                                      spmc, spmc);
}

bool StockWorth::add(Decimal bought, Decimal price)
{
    if (uncovered <= 0)
        return false;
    if (bought < 0) {
        returned[price] = returned[price] - bought;
        return true;
    }
    if (const auto back = returned.find(price); back != returned.end()) {
        gone.emplace_back(std::min(bought, back->second), price);
        back->second = back->second - gone.back().first;
        bought = bought - gone.back().first;
    }
    const Decimal used = std::min(bought, uncovered);
    worth += used * price;
    uncovered = uncovered - used;
    return true;
}

Decimal StockWorth::total() const
{
    StockWorth rest(uncovered);
    for (const auto &[quantity, price] : gone)
        rest.add(quantity, price);
    return worth + rest.worth;
}

Decimal f_cbj_info(const QString &spmc)
{
    const Decimal stock = stockOf(spmc);
    if (stock <= 0)
        return SQLCA.selectValue<Decimal>(u"SELECT MAX(spjj) FROM commod WHERE spmc = ?"_s, spmc);

    StockWorth worth(stock);
    for (const auto &[jhsl, spjj] :
         SQLCA.select<Decimal, Decimal>(u"SELECT jhsl, spjj FROM dated_ware_stock WHERE spmc = ? "
                                        "ORDER BY day DESC, bh DESC, idbh DESC"_s,
                                        spmc))
        if (!worth.add(jhsl, spjj))
            break;
    return worth.total() / stock;
}
