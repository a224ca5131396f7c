#include "temp/products.h"
#include "runtime/sqlca.h"

using namespace Qt::StringLiterals;

void numberRows(const QString &table)
{
    SQLCA.execute(
        u"UPDATE %1 SET idbh = place FROM (SELECT id AS row, row_number() OVER "
        "(ORDER BY idbh IS NULL, idbh, id) AS place FROM %1) WHERE id = row AND idbh IS NOT place"_s.arg(table));
}

void settleProducts()
{
    numberRows(u"commod"_s);
    for (const auto &[option, column] : {std::pair(u"ggdw"_s, u"spdw"_s), std::pair(u"spys"_s, u"spys"_s)})
        SQLCA.execute(u"INSERT OR IGNORE INTO stock_%1 (%1) SELECT DISTINCT %2 FROM commod "
                      "WHERE %2 NOT IN ('', '--')"_s.arg(option, column));
}

void keepBarcodesWithProducts()
{
    // Products that share a name are told apart by their numbers.
    SQLCA.provide(u"CREATE TEMP TRIGGER product_changed AFTER UPDATE OF splb, spbh, ggxh, spdw, spys, spjj "
                  "ON main.commod BEGIN UPDATE commod_sptm SET splb = NEW.splb, spbh = NEW.spbh, ggxh = NEW.ggxh, "
                  "spdw = NEW.spdw, spys = NEW.spys, spjj = NEW.spjj WHERE spmc = NEW.spmc AND "
                  "(spbh IS OLD.spbh OR (SELECT COUNT(*) FROM commod WHERE spmc = NEW.spmc) = 1); END"_s);
}
