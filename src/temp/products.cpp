#include "temp/products.h"
#include "runtime/sqlca.h"
#include <QRegularExpression>

using namespace Qt::StringLiterals;

QString isOfProduct(const QString &row, const QString &spmc, const QString &spbh)
{
    // The count stands before the number: where it decides, an index alone says which rows are the product's.
    return u"(%1.spmc = %2 AND ((SELECT COUNT(*) FROM commod WHERE spmc = %2) < 2 OR %1.spbh IS %3))"_s.arg(row, spmc,
                                                                                                            spbh);
}

static std::optional<ChosenProduct> findProduct(const QString &select, const QString &text)
{
    if (text.isEmpty() || text == u"--") // says that there is none
        return {};
    const auto found = SQLCA.selectOne<QString, QString, QString, QString, QString, QString, std::optional<Decimal>,
                                       std::optional<Decimal>, QString>(select, text);
    return found ? std::optional(std::make_from_tuple<ChosenProduct>(*found)) : std::nullopt;
}

std::optional<ChosenProduct> productWith(const QString &column, const QString &text)
{
    return findProduct(
        u"SELECT spmc, spbh, ggxh, spdw, spys, splb, spjj, spsj1, NULL FROM commod WHERE %1 = ?"_s.arg(column), text);
}

/** Twelve or thirteen digits of which the last agrees with the others, as on nearly all goods. */
static bool isBarcode(const QString &text)
{
    static const QRegularExpression form(u"^\\d{12,13}$"_s);
    int sum = 0;
    for (qsizetype place = text.size(); const QChar digit : text)
        sum += digit.digitValue() * (place-- % 2 ? 1 : 3);
    return sum % 10 == 0 && form.match(text).hasMatch();
}

std::optional<ChosenProduct> productWithBarcode(const QString &sptm)
{
    // What the product is like, the catalogue knows best. One that was deleted there is still found.
    const auto found = findProduct(
        u"SELECT code.spmc, ifnull(product.spbh, code.spbh), ifnull(product.ggxh, code.ggxh), "
        "ifnull(product.spdw, code.spdw), ifnull(product.spys, code.spys), ifnull(product.splb, code.splb), "
        "ifnull(product.spjj, code.spjj), product.spsj1, sptm FROM commod_sptm AS code LEFT JOIN commod AS product ON "_s +
            isOfProduct(u"code"_s, u"product.spmc"_s, u"product.spbh"_s) + u" WHERE sptm = ? GROUP BY code.spmc"_s,
        sptm);
    if (found || !isBarcode(sptm))
        return found;
    auto numbered = productWith(u"spbh"_s, sptm); // many shops give their goods no other number
    if (numbered)
        numbered->sptm = sptm;
    return numbered;
}

std::optional<ChosenProduct> scannedProduct(const QString &typed)
{
    static const QRegularExpression lastDigits(u"\\d*$"_s);
    const QString digits = lastDigits.match(typed).captured();
    auto product = productWithBarcode(typed);
    for (qsizetype size = digits.size(); !product && size >= 8; --size) // fewer may end any text
        product = productWithBarcode(digits.right(size));
    if (product && digits.startsWith(u'0') && isBarcode(digits)) // some scanners send a 0 more, which is no quantity
        product->sptm = digits;
    for (const QString &sptm : {digits, digits.right(13)}) // the last twelve of a longer code often look like one, too
        if (!product && isBarcode(sptm) && (sptm == digits || !sptm.startsWith(u'0'))) // a 0 may end a quantity
            product = ChosenProduct{.sptm = sptm};
    return product;
}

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
    SQLCA.provide(u"CREATE TEMP VIEW product_barcodes AS SELECT product.id AS product, code.* "
                  "FROM commod AS product JOIN commod_sptm AS code ON "_s +
                  isOfProduct(u"code"_s, u"product.spmc"_s, u"product.spbh"_s));
    SQLCA.provide(u"CREATE TEMP TRIGGER product_changed AFTER UPDATE OF splb, spbh, ggxh, spdw, spys, spjj "
                  "ON main.commod BEGIN UPDATE commod_sptm SET splb = NEW.splb, spbh = NEW.spbh, ggxh = NEW.ggxh, "
                  "spdw = NEW.spdw, spys = NEW.spys, spjj = NEW.spjj WHERE "_s +
                  isOfProduct(u"commod_sptm"_s, u"NEW.spmc"_s, u"OLD.spbh"_s) + u"; END"_s);
}
