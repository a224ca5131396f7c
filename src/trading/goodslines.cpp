#include "trading/goodslines.h"
#include "datawindow/datastore.h"
#include "runtime/sqlca.h"
#include "trading/f_cbj_info.h"

using namespace Qt::StringLiterals;

/** The one product whose spmc or spbh is that text. */
static std::optional<ChosenProduct> productWith(const QString &column, const QString &text)
{
    const auto found =
        SQLCA.selectOne<QString, QString, QString, QString, QString, std::optional<Decimal>, std::optional<Decimal>>(
            u"SELECT spmc, spbh, ggxh, spdw, spys, spjj, spsj1 FROM commod WHERE %1 = ?"_s.arg(column), text);
    return found ? std::optional(std::make_from_tuple<ChosenProduct>(*found)) : std::nullopt;
}

/** The one scanned, or the first; products that share a name are told apart by their numbers. */
static QString barcodeOf(const ChosenProduct &product)
{
    if (!product.sptm.isEmpty())
        return product.sptm;
    const QStringList first =
        SQLCA.selectTexts(u"SELECT sptm FROM commod_sptm WHERE spmc = ? ORDER BY spbh = ? DESC, sptm LIMIT 1"_s,
                          product.spmc, product.spbh);
    return first.value(0);
}

static QString lastWarehouse(const QString &spmc)
{
    const QString last =
        SQLCA
            .selectTexts(
                u"SELECT mdmc FROM dated_ware_stock WHERE spmc = ? AND jhsl > 0 ORDER BY day DESC, bh DESC, idbh DESC LIMIT 1"_s,
                spmc)
            .value(0);
    return last.isEmpty() ? u"仓库"_s : last;
}

/** What the customer paid for the product the last time, and what it cost then. */
static auto lastSale(const QString &spmc, const QString &spbh, const QString &khmc)
{
    // The count stands before the number: where it decides, the index alone says which lines are the product's.
    return SQLCA.selectOne<Decimal, Decimal>(
        u"SELECT spsj, xscb FROM ware_sales AS line JOIN bill_head AS head ON head.bh = line.bh "
        "WHERE line.spmc = ? AND line.types = '销售' AND head.khmc = ? "
        "AND ((SELECT COUNT(*) FROM commod WHERE spmc = ?) < 2 OR line.spbh = ?) "
        "ORDER BY line.bh DESC, idbh DESC LIMIT 1"_s,
        spmc, khmc, spmc, spbh);
}

int GoodsLines::addEmpty()
{
    const int row = rows.insertRow();
    rows.setItem(row, side.quantity, kind.newQuantity);
    return row;
}

int GoodsLines::add()
{
    const int row = addEmpty();
    if (kind.copiesLine && row > 0) {
        QStringList columns{u"spmc"_s, u"spbh"_s, u"sptm"_s,   u"ggdw"_s,    u"spys"_s,
                            u"ggxh"_s, u"mdmc"_s, u"spdemo"_s, u"product"_s, side.price};
        if (side.sells())
            columns << side.cost << u"khmc"_s;
        for (const QString &column : columns)
            set(row, column, rows.value(row - 1, column));
        set(row, u"product"_s, rows.value(row - 1, u"spmc"_s)); // also one that the catalogue doesn't have yet
    }
    settle(row);
    return row;
}

void GoodsLines::lookUp(int row, const QString &column, const QString &khmc)
{
    const QString text = rows.text(row, column);
    if (text.isEmpty() || text == u"--") // no number
        return;
    if (const std::optional<ChosenProduct> product = productWith(column, text))
        take(row, *product, Typed, khmc);
    else if (column == u"spmc")
        forgetProduct(row);
}

/** A new product keeps nothing that describes the one whose line this was, or was copied from. */
void GoodsLines::forgetProduct(int row)
{
    const QString before = rows.text(row, u"product"_s);
    if (before.isEmpty() || before == rows.text(row, u"spmc"_s))
        return;
    QStringList columns{u"spbh"_s, u"sptm"_s, u"ggxh"_s, u"spys"_s};
    if (side.sells())
        columns << side.cost;
    if (rows.rowState(row) == DataStore::RowState::New) // in a stored document they have been agreed on
        columns << u"ggdw"_s << side.price;
    for (const QString &column : columns)
        set(row, column, rows.definition().columns[size_t(rows.columnOf(column))].initial);
    set(row, u"product"_s, {});
}

void GoodsLines::take(int row, const ChosenProduct &product, Origin origin, const QString &khmc)
{
    set(row, u"spmc"_s, product.spmc);
    set(row, u"product"_s, product.spmc);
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
    set(row, u"khmc"_s, khmc);
    const auto before = lastSale(product.spmc, product.spbh, khmc);
    // Where the customer hasn't bought it before, the catalogue's prices serve a return typed in and a sale scanned.
    const bool preset = origin == (kind.isReturn() ? Typed : Scanned);
    set(row, side.price, before ? std::get<0>(*before) : preset ? product.spsj1.value_or(0) : 0);
    set(row, side.cost,
        !kind.isReturn() ? f_cbj_info(product.spmc).rounded(6) // the database gives back 15 digits
        : before         ? std::get<1>(*before)
        : preset         ? product.spjj.value_or(0)
                         : 0);
}

/** Leaves a cell that holds the value as it is, so that looking at a document doesn't change it. */
void GoodsLines::set(int row, const QString &column, const Value &value)
{
    if (rows.value(row, column) != value)
        rows.setItem(row, column, value);
}

void GoodsLines::settle(int row)
{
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

void GoodsLines::followParty(int row, const QString &khmc)
{
    const QString before = side.sells() ? rows.text(row, u"khmc"_s) : QString();
    if (before.isEmpty() || before == khmc)
        return;
    const auto sale = lastSale(rows.text(row, u"spmc"_s), rows.text(row, u"spbh"_s), khmc);
    if (!sale)
        return;
    set(row, u"khmc"_s, khmc);
    set(row, side.price, std::get<0>(*sale));
    if (kind.isReturn()) // otherwise the goods cost the same, whoever buys them
        set(row, side.cost, std::get<1>(*sale));
    settle(row);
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
