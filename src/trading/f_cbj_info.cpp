#include "trading/f_cbj_info.h"
#include "runtime/sqlca.h"

using namespace Qt::StringLiterals;

Decimal stockOf(const QString &spmc)
{
    Decimal stock;
    for (const auto &[quantity] : SQLCA.select<Decimal>(u"SELECT jhsl FROM ware_stock WHERE spmc = ? "
                                                        "UNION ALL SELECT -xssl FROM ware_sales WHERE spmc = ?"_s,
                                                        spmc, spmc))
        stock += quantity;
    return stock;
}

Decimal f_cbj_info(const QString &spmc)
{
    const Decimal stock = stockOf(spmc);
    if (stock <= 0)
        return SQLCA.selectValue<Decimal>(u"SELECT MAX(spjj) FROM commod WHERE spmc = ?"_s, spmc);

    Decimal uncovered = stock, cost;
    for (const auto &[jhsl, spjj] :
         SQLCA.select<Decimal, Decimal>(u"SELECT jhsl, spjj FROM ware_stock WHERE spmc = ? AND jhsl > 0 "
                                        "ORDER BY rq DESC, bh DESC, idbh DESC"_s,
                                        spmc)) {
        cost += std::min(jhsl, uncovered) * spjj;
        uncovered = uncovered - jhsl;
        if (uncovered <= 0)
            break;
    }
    return cost / stock;
}
