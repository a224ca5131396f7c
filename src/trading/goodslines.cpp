#include "trading/goodslines.h"
#include "datawindow/datastore.h"
#include "runtime/sqlca.h"
#include "temp/products.h"
#include "trading/f_cbj_info.h"

using namespace Qt::StringLiterals;

/** The one scanned, or the first. */
static QString barcodeOf(const ChosenProduct &product)
{
    if (!product.sptm.isEmpty())
        return product.sptm;
    const QString sptm = u"SELECT sptm FROM commod_sptm WHERE "_s + isOfProduct(u"commod_sptm"_s);
    return SQLCA.selectTexts(sptm + u" ORDER BY sptm LIMIT 1"_s, product.spmc, product.spmc, product.spbh).value(0);
}

static QString lastWarehouse(const QString &spmc)
{
    const QString mdmc = u"SELECT mdmc FROM dated_ware_stock WHERE spmc = ? AND jhsl > 0 "
                         "ORDER BY day DESC, bh DESC, idbh DESC LIMIT 1"_s;
    const QString last = SQLCA.selectTexts(mdmc, spmc).value(0);
    return last.isEmpty() ? u"仓库"_s : last;
}

/** What the customer paid for the product the last time, and what it cost then. Gifts are looked up by themselves. */
static auto lastSale(const QString &spmc, const QString &spbh, const QString &khmc, bool gift = false)
{
    // An index knows the days and numbers of all lines. Only the customer's are read, since the price depends on the
    // header here, and of these only the last by its number and those that are of its day or a later one.
    return SQLCA.selectOne<Decimal, Decimal>(
        u"WITH sale AS NOT MATERIALIZED (SELECT line.* FROM dated_ware_sales AS line CROSS JOIN bill_head AS head "
        "ON head.bh = line.bh WHERE "_s +
            isOfProduct(u"line"_s) +
            u" AND line.types = '销售' AND head.khmc = ? AND (iif(head.rowid, spsj, 0) = 0) = %1) "
            "SELECT spsj, xscb FROM sale WHERE rq >= (SELECT day FROM sale ORDER BY bh DESC LIMIT 1) "
            "ORDER BY day DESC, bh DESC, idbh DESC LIMIT 1"_s.arg(gift),
        spmc, spmc, spbh, khmc);
}

int GoodsLines::add()
{
    const int row = rows.insertRow(), above = row - 1;
    if (kind.copiesLine && row > 0) {
        QStringList columns{u"spmc"_s, u"spbh"_s, u"sptm"_s,   u"ggdw"_s, u"spys"_s,
                            u"ggxh"_s, u"mdmc"_s, u"spdemo"_s, side.price};
        if (side.sells())
            columns << side.cost << u"spsj1"_s;
        for (const QString &column : columns)
            set(row, column, rows.value(above, column));
    }
    settle(row);
    return row;
}

int GoodsLines::addForScan()
{
    const int last = rows.rowCount() - 1;
    return last >= 0 && rows.isUntouched(last) ? last : rows.insertRow();
}

void GoodsLines::lookUp(int row, const QString &column, const QString &khmc)
{
    const QString text = rows.text(row, column);
    if (text.isEmpty() || text == u"--") // no number
        return;
    if (const auto product = productWith(column, text))
        take(row, *product, Typed, khmc);
    else if (column != u"spmc")
        return;
    else if (const auto scanned = productWithBarcode(text))
        take(row, *scanned, Scanned, khmc);
    else
        forgetProduct(row);
}

std::optional<ChosenProduct> GoodsLines::scannedOver(int row)
{
    const QString product = rows.text(row, u"product"_s), text = rows.text(row, u"spmc"_s);
    if (product.isEmpty() || productWith(u"spmc"_s, text))
        return {};
    const auto scanned = productWithBarcode(text);
    if (scanned)
        set(row, u"spmc"_s, product);
    return scanned;
}

bool GoodsLines::isTyped(int row, const QString &column) const
{
    return rows.text(row, u"typed"_s).split(u' ').contains(column);
}

bool GoodsLines::isSettled(int row) const { return !rows.text(row, u"spmc"_s).isEmpty() && !isTyped(row, u"spmc"_s); }

/** A new product keeps what was typed, and nothing that came with the one whose line this was, or was copied from. */
void GoodsLines::forgetProduct(int row)
{
    QStringList columns{u"spbh"_s, u"sptm"_s, u"ggxh"_s, u"spys"_s};
    if (side.sells())
        columns << side.cost << u"spsj1"_s << u"spjj"_s;
    if (rows.rowState(row) == DataStore::RowState::New) // in a stored document they have been agreed on
        columns << u"ggdw"_s << side.price;
    for (const QString &column : columns)
        if (!isTyped(row, column))
            set(row, column, rows.definition().columns[size_t(rows.columnOf(column))].initial);
}

void GoodsLines::take(int row, const ChosenProduct &product, Origin origin, const QString &khmc)
{
    set(row, u"spmc"_s, product.spmc);
    set(row, u"typed"_s, {});
    set(row, u"spbh"_s, product.spbh);
    set(row, u"sptm"_s, barcodeOf(product));
    set(row, u"ggdw"_s, product.spdw);
    set(row, u"spys"_s, product.spys);
    set(row, u"ggxh"_s, product.ggxh);
    if (origin == Typed && kind.remembersWarehouse)
        set(row, u"mdmc"_s, lastWarehouse(product.spmc));
    price(row, product, origin, khmc);
    settle(row);
}

void GoodsLines::price(int row, const ChosenProduct &product, Origin origin, const QString &khmc)
{
    if (!side.sells()) {
        set(row, side.price, product.spjj.value_or(0));
        return;
    }
    // Where the customer hasn't bought it before, the catalogue's prices serve a return typed in and a sale scanned.
    const bool preset = origin == (kind.isReturn() ? Typed : Scanned);
    set(row, u"spsj1"_s, preset ? product.spsj1.value_or(0) : 0);
    if (kind.isReturn())
        set(row, u"spjj"_s, preset ? product.spjj.value_or(0) : 0);
    else                                                          // the goods cost the same, whoever buys them
        set(row, side.cost, f_cbj_info(product.spmc).rounded(6)); // the database gives back 15 digits
    lookUpPrice(row, khmc);
}

void GoodsLines::lookUpPrice(int row, const QString &khmc)
{
    const Value price = side.sells() ? rows.value(row, u"spsj1"_s) : Value(),
                cost = side.sells() ? rows.value(row, u"spjj"_s) : Value();
    if (price.isNull() && cost.isNull())
        return;
    const QString spmc = rows.text(row, u"spmc"_s), spbh = rows.text(row, u"spbh"_s);
    auto before = lastSale(spmc, spbh, khmc);
    if (!before && kind.isReturn()) // what was given away comes back for nothing
        before = lastSale(spmc, spbh, khmc, true);
    if (!price.isNull())
        set(row, side.price, before ? Value(std::get<0>(*before)) : price);
    if (!cost.isNull())
        set(row, side.cost, before ? Value(std::get<1>(*before)) : cost);
    settle(row);
}

void GoodsLines::keep(int row, const QString &column)
{
    set(row, u"typed"_s, rows.text(row, u"typed"_s) + u' ' + column);
    if (side.sells() && column == side.price)
        set(row, u"spsj1"_s, {});
    else if (side.sells() && column == side.cost)
        set(row, u"spjj"_s, {});
}

/** Leaves a cell that holds the value as it is, so that looking at a document doesn't change it. */
void GoodsLines::set(int row, const QString &column, const Value &value)
{
    if (rows.value(row, column) != value)
        rows.setItem(row, column, value);
}

void GoodsLines::settle(int row)
{
    set(row, u"product"_s, rows.value(row, u"spmc"_s));
    if (kind.isReturn()) {
        // However often this runs, a return's quantity is negative and its prices are positive.
        if (const auto quantity = rows.number(row, side.quantity))
            set(row, side.quantity, -quantity->abs());
        for (const QString &column : {side.price, side.cost})
            if (const auto price = rows.number(row, column))
                set(row, column, price->abs());
    }
    const auto quantity = rows.number(row, side.quantity), price = rows.number(row, side.price);
    set(row, side.amount, quantity && price ? Value(*quantity * *price) : Value());
}

std::optional<Decimal> GoodsLines::total() const
{
    Decimal total;
    for (int row = 0; row < rows.rowCount(); ++row) {
        const auto amount = rows.number(row, side.amount);
        if (!amount)
            return {};
        total += *amount;
    }
    return kind.sign * total;
}
