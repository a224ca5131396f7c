#include "trading/goodslines.h"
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
static auto lastSale(const QString &spmc, const QString &spbh, const QString &khmc, bool isGift = false)
{
    // An index has the product's lines in their order: back to the first that is the customer's. One with few documents
    // is found sooner through these.
    const auto documents = u"SELECT COUNT(*) FROM (SELECT 1 FROM bill_head WHERE khmc = ? LIMIT 1000)"_s;
    const bool comesOften = SQLCA.selectValue<int>(documents, khmc) == 1000;
    const QString lines = u"dated_ware_sales AS line"_s, heads = u"bill_head AS head"_s;
    return SQLCA.selectOne<Decimal, Decimal>(
        u"SELECT spsj, xscb FROM %1 CROSS JOIN %2 ON head.bh = line.bh WHERE "_s.arg(comesOften ? lines : heads,
                                                                                     comesOften ? heads : lines) +
            isOfProduct(u"line"_s) +
            u" AND line.types = '销售' AND (spsj = 0) = %1 AND head.khmc = ? "
            "ORDER BY day DESC, line.bh DESC, idbh DESC LIMIT 1"_s.arg(isGift),
        spmc, spmc, spbh, khmc);
}

void GoodsLines::read(const QString &bh)
{
    rows.retrieve({bh});
    memories.clear();
}

const LineMemory &GoodsLines::memory(int row) const
{
    static const LineMemory nothing;
    const auto line = memories.find(rows.placeOf(row));
    return line == memories.end() ? nothing : line->second;
}

int GoodsLines::add()
{
    const int row = rows.insertRow(), above = row - 1;
    if (kind.copiesLine && above >= 0) {
        for (const QString &column : {u"spmc"_s, u"spbh"_s, u"sptm"_s, u"ggdw"_s, u"spys"_s, u"ggxh"_s, u"mdmc"_s,
                                      u"spdemo"_s, side.price, side.cost})
            rows.setItem(row, column, rows.value(above, column));
        const LineMemory &copied = memory(above);
        memory(row) = {.naming = copied.naming, .said = copied.typed + copied.said, .price = copied.price};
    }
    memory(row).isBegun = true;
    settle(row);
    return row;
}

bool GoodsLines::isWaiting(int row) const
{
    const auto lacks = [=, this](const QString &column) {
        const QString text = rows.text(row, column);
        return text.isEmpty() || text == u"--";
    };
    return row >= 0 && (memory(row).isBegun || (lacks(u"spmc"_s) && lacks(u"sptm"_s)));
}

int GoodsLines::addForScan(int here)
{
    if (!isWaiting(here))
        return rows.insertRow();
    for (const Column &column : rows.definition().columns) // it may be a copy
        reset(here, column.name);
    return here;
}

void GoodsLines::write(int row, const QString &column, const QString &khmc)
{
    LineMemory &line = memory(row);
    line.isBegun = false;
    line.typed << column;
    if (column == side.price)
        line.price.reset();
    if (column == side.cost)
        line.cost.reset();
    if (column == u"spmc")
        lookUpName(row, khmc);
    if (column == u"spbh")
        lookUpNumber(row, khmc);
    settle(row);
}

void GoodsLines::lookUpName(int row, const QString &khmc)
{
    const QString name = rows.text(row, u"spmc"_s);
    if (const auto product = productWith(u"spmc"_s, name))
        take(row, *product, Typed, khmc);
    else if (const auto scanned = productWithBarcode(name))
        take(row, *scanned, Scanned, khmc);
    else
        forgetProduct(row);
}

void GoodsLines::lookUpNumber(int row, const QString &khmc)
{
    if (const auto product = productWith(u"spbh"_s, rows.text(row, u"spbh"_s)))
        take(row, *product, Typed, khmc);
}

bool GoodsLines::isSettled(int row) const
{
    return !rows.text(row, u"spmc"_s).isEmpty() && !memory(row).typed.contains(u"spmc"_s);
}

void GoodsLines::confirm(int row, const QString &khmc)
{
    memory(row).isBegun = false;
    lookUpPrice(row, khmc);
}

/** A new product keeps what was typed, and nothing that came with the one whose line this was, or was copied from. */
void GoodsLines::forgetProduct(int row)
{
    QStringList columns{u"spbh"_s, u"sptm"_s, u"ggxh"_s, u"spys"_s};
    if (side.sells())
        columns << side.cost;
    if (rows.rowState(row) == DataStore::RowState::New) // in a stored document they have been agreed on
        columns << u"ggdw"_s << side.price;
    for (const QString &column : columns)
        reset(row, column);
    noteName(row);
    memory(row).price.reset();
    memory(row).cost.reset();
}

bool GoodsLines::isKnown(int row) const
{
    return SQLCA.selectValue<int>(u"SELECT EXISTS (SELECT 1 FROM commod WHERE spmc = ?)"_s, rows.text(row, u"spmc"_s));
}

void GoodsLines::noteName(int row)
{
    memory(row).naming = isKnown(row) ? LineMemory::Known : LineMemory::New;
    memory(row).said = kind.setsPrice ? QStringList(side.price) : QStringList();
}

void GoodsLines::retype(int row)
{
    if (!isKnown(row))
        noteName(row);
}

void GoodsLines::take(int row, const ChosenProduct &product, Origin origin, const QString &khmc)
{
    // A barcode that was unknown when it was scanned, or typed, is this product's.
    const QString sptm = rows.text(row, u"sptm"_s);
    const bool keepsBarcode = memory(row).typed.contains(u"sptm") && !sptm.isEmpty() && !productWithBarcode(sptm);
    memory(row) = {.typed = keepsBarcode ? QStringList(u"sptm"_s) : QStringList()};
    rows.setItem(row, u"spmc"_s, product.spmc);
    noteName(row);
    if (origin == Scanned)
        memory(row).said << u"sptm"_s;
    rows.setItem(row, u"spbh"_s, product.spbh);
    rows.setItem(row, u"sptm"_s, keepsBarcode ? sptm : barcodeOf(product));
    rows.setItem(row, u"ggdw"_s, product.spdw);
    rows.setItem(row, u"spys"_s, product.spys);
    rows.setItem(row, u"ggxh"_s, product.ggxh);
    if (origin == Typed && kind.remembersWarehouse)
        rows.setItem(row, u"mdmc"_s, lastWarehouse(product.spmc));
    if (side.sells())
        price(row, product, origin, khmc);
    else
        rows.setItem(row, side.price, product.spjj.value_or(0));
    settle(row);
}

void GoodsLines::price(int row, const ChosenProduct &product, Origin origin, const QString &khmc)
{
    // The catalogue's prices serve a return typed in and a sale scanned.
    const bool isPreset = origin == (kind.isReturn() ? Typed : Scanned);
    memory(row).price = isPreset ? product.spsj1.value_or(0) : 0;
    if (kind.isReturn())
        memory(row).cost = isPreset ? product.spjj.value_or(0) : 0;
    else // the goods cost the same, whoever buys them; the database gives back 15 digits
        rows.setItem(row, side.cost, f_cbj_info(product.spmc).rounded(6));
    lookUpPrice(row, khmc);
}

void GoodsLines::lookUpPrice(int row, const QString &khmc)
{
    const LineMemory &line = memory(row);
    if (!line.price && !line.cost)
        return;
    const QString spmc = rows.text(row, u"spmc"_s), spbh = rows.text(row, u"spbh"_s);
    auto before = lastSale(spmc, spbh, khmc);
    if (!before && kind.isReturn()) // what was given away comes back for nothing
        before = lastSale(spmc, spbh, khmc, true);
    if (line.price)
        rows.setItem(row, side.price, before ? std::get<0>(*before) : *line.price);
    if (line.cost)
        rows.setItem(row, side.cost, before ? std::get<1>(*before) : *line.cost);
    settle(row);
}

/** What the operator has written stays. */
void GoodsLines::reset(int row, const QString &column)
{
    if (!memory(row).typed.contains(column))
        rows.setItem(row, column, rows.definition().columns[size_t(rows.columnOf(column))].initial);
}

void GoodsLines::settle(int row)
{
    if (kind.isReturn()) {
        // However often this runs, a return's quantity is negative and its prices are positive.
        if (const auto quantity = rows.number(row, side.quantity))
            rows.setItem(row, side.quantity, -quantity->abs());
        for (const QString &column : {side.price, side.cost})
            if (const auto price = rows.number(row, column))
                rows.setItem(row, column, price->abs());
    }
    const auto quantity = rows.number(row, side.quantity), price = rows.number(row, side.price);
    rows.setItem(row, side.amount, quantity && price ? Value(*quantity * *price) : Value());
}

QString GoodsLines::numbersOf(const std::function<bool(const LineMemory &)> &isMeant) const
{
    QStringList numbers;
    for (int row = 0; row < rows.rowCount(); ++row)
        if (isMeant(memory(row)))
            numbers << QString::number(row + 1);
    return numbers.join(u", "_s);
}

QString GoodsLines::news(const QString &column) const
{
    return numbersOf([&](const LineMemory &line) { return line.typed.contains(column) || line.said.contains(column); });
}

QString GoodsLines::named(LineMemory::Naming naming) const
{
    return numbersOf([naming](const LineMemory &line) { return line.naming == naming; });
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
