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
    if (bought > 0) { // a purchase return has a negative quantity and doesn't count
        worth += std::min(bought, uncovered) * price;
        uncovered = uncovered - bought;
    }
    return true;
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
