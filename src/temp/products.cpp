#include "temp/products.h"
#include "runtime/sqlca.h"
#include <QRegularExpression>

using namespace Qt::StringLiterals;

QString isOfProduct(const QString &row, const QString &spmc, const QString &spbh)
{
    // The count comes first: if no other product has the name, spbh isn't read, and an index alone finds the rows.
    return u"(%1.spmc = %2 AND ((SELECT COUNT(*) FROM commod WHERE spmc = %2) < 2 OR %1.spbh IS %3))"_s.arg(row, spmc,
                                                                                                            spbh);
}

static std::optional<FoundProduct> findProduct(const QString &select, const QString &text)
{
    if (text.isEmpty() || text == u"--") // "--" stands for a missing value
        return {};
    const auto found = SQLCA.selectOne<QString, QString, QString, QString, QString, QString, std::optional<Decimal>,
                                       std::optional<Decimal>, QString>(select, text);
    return found ? std::optional(std::make_from_tuple<FoundProduct>(*found)) : std::nullopt;
}

std::optional<FoundProduct> productWith(const QString &column, const QString &text)
{
    return findProduct(
        u"SELECT spmc, spbh, ggxh, spdw, spys, splb, spjj, spsj1, NULL FROM commod WHERE %1 = ?"_s.arg(column), text);
}

/** True for 12 or 13 digits with a correct check digit (UPC-A, EAN-13), as on nearly all goods. */
static bool isBarcode(const QString &text)
{
    static const QRegularExpression form(u"^\\d{12,13}$"_s);
    int sum = 0;
    for (qsizetype place = text.size(); const QChar digit : text)
        sum += digit.digitValue() * (place-- % 2 ? 1 : 3);
    return sum % 10 == 0 && form.match(text).hasMatch();
}

std::optional<FoundProduct> productWithBarcode(const QString &sptm)
{
    // The data come from the catalogue, or from the barcode's own row if the product was deleted there.
    const auto found = findProduct(
        u"SELECT code.spmc, ifnull(product.spbh, code.spbh), ifnull(product.ggxh, code.ggxh), "
        "ifnull(product.spdw, code.spdw), ifnull(product.spys, code.spys), ifnull(product.splb, code.splb), "
        "ifnull(product.spjj, code.spjj), product.spsj1, sptm FROM commod_sptm AS code LEFT JOIN commod AS product ON "_s +
            isOfProduct(u"code"_s, u"product.spmc"_s, u"product.spbh"_s) + u" WHERE sptm = ? GROUP BY code.spmc"_s,
        sptm);
    if (found || !isBarcode(sptm))
        return found;
    auto numbered = productWith(u"spbh"_s, sptm); // many shops use the barcode as the product's number
    if (numbered)
        numbered->sptm = sptm;
    return numbered;
}

std::optional<FoundProduct> scannedProduct(const QString &typed)
{
    static const QRegularExpression lastDigits(u"\\d*$"_s);
    const QString digits = lastDigits.match(typed).captured();
    auto product = productWithBarcode(typed);
    for (qsizetype size = digits.size(); !product && size >= 8; --size) // shorter ones could match by chance
        product = productWithBarcode(digits.right(size));
    // Some scanners put a 0 before a 12-digit barcode. It belongs to the scan, not to a quantity typed before.
    if (product && digits.startsWith(u'0') && isBarcode(digits))
        product->sptm = digits;
    // An unknown barcode: all digits or the last 13, but not the last 12, which often look like a barcode by chance.
    // If the last 13 begin with 0, that 0 may belong to a quantity typed before, such as 10.
    for (const QString &sptm : {digits, digits.right(13)})
        if (!product && isBarcode(sptm) && (sptm == digits || !sptm.startsWith(u'0')))
            product = FoundProduct{.sptm = sptm};
    return product;
}

void numberRows(const QString &table)
{
    SQLCA.execute(
        u"UPDATE %1 SET idbh = place FROM (SELECT id AS row, row_number() OVER "
        "(ORDER BY idbh IS NULL, idbh, id) AS place FROM %1) WHERE id = row AND idbh IS NOT place"_s.arg(table));
}

void afterProductsChanged()
{
    numberRows(u"commod"_s);
    for (const auto &[option, column] : {std::pair(u"ggdw"_s, u"spdw"_s), std::pair(u"spys"_s, u"spys"_s)})
        SQLCA.execute(u"INSERT OR IGNORE INTO stock_%1 (%1) SELECT DISTINCT %2 FROM commod "
                      "WHERE %2 NOT IN ('', '--')"_s.arg(option, column));
}

void provideProductBarcodes()
{
    SQLCA.executeTemporary(u"CREATE TEMP VIEW product_barcodes AS SELECT product.id AS product, code.* "
                           "FROM commod AS product JOIN commod_sptm AS code ON "_s +
                           isOfProduct(u"code"_s, u"product.spmc"_s, u"product.spbh"_s));
    SQLCA.executeTemporary(
        u"CREATE TEMP TRIGGER product_changed AFTER UPDATE OF splb, spbh, ggxh, spdw, spys, spjj "
        "ON main.commod BEGIN UPDATE commod_sptm SET splb = NEW.splb, spbh = NEW.spbh, ggxh = NEW.ggxh, "
        "spdw = NEW.spdw, spys = NEW.spys, spjj = NEW.spjj WHERE "_s +
        isOfProduct(u"commod_sptm"_s, u"NEW.spmc"_s, u"OLD.spbh"_s) + u"; END"_s);
}
