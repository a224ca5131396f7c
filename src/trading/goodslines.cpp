#include "trading/goodslines.h"
#include "runtime/sqlca.h"
#include "temp/products.h"
#include "trading/f_cbj_info.h"

using namespace Qt::StringLiterals;

/** Returns the barcode that was scanned, or else the first one of the product. */
static QString barcodeOf(const FoundProduct &product)
{
    if (!product.sptm.isEmpty())
        return product.sptm;
    // isOfProduct() takes the name twice, and the number.
    const QString select = u"SELECT sptm FROM commod_sptm WHERE "_s + isOfProduct(u"commod_sptm"_s);
    return SQLCA.selectTexts(select + u" ORDER BY sptm LIMIT 1"_s, product.spmc, product.spmc, product.spbh).value(0);
}

static QString lastWarehouse(const QString &spmc)
{
    const QString select = u"SELECT mdmc FROM dated_ware_stock WHERE spmc = ? AND jhsl > 0 "
                           "ORDER BY day DESC, bh DESC, idbh DESC LIMIT 1"_s;
    const QString last = SQLCA.selectTexts(select, spmc).value(0);
    return last.isEmpty() ? u"仓库"_s : last;
}

/**
 * Returns the price and the cost of the product in its latest sale to the customer. With isGift only sales at the price
 * 0 count, otherwise only the others.
 */
static auto lastSale(const QString &spmc, const QString &spbh, const QString &khmc, bool isGift = false)
{
    // CROSS JOIN makes SQLite read the tables in this order. For a customer with many documents it goes through the
    // product's sales, the latest first, until one is to this customer. For others it starts from their documents.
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
    const auto line = memories.find(rows.rowId(row));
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
        memory(row) = {
            .naming = copied.naming, .forCatalogue = copied.typed + copied.forCatalogue, .price = copied.price};
    }
    memory(row).isBegun = true;
    updateAmount(row);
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
    for (const Column &column : rows.definition().columns) // the line may be a copy of the one above
        reset(here, column.name);
    return here;
}

void GoodsLines::complete(int row, const QString &column, const QString &khmc)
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
    updateAmount(row);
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

bool GoodsLines::hasProduct(int row) const
{
    // take() empties `typed` when a product was found.
    return !rows.text(row, u"spmc"_s).isEmpty() && !memory(row).typed.contains(u"spmc"_s);
}

void GoodsLines::confirm(int row, const QString &khmc)
{
    memory(row).isBegun = false;
    lookUpPrice(row, khmc);
}

/**
 * Called when the operator has entered a name that belongs to no single product. Clears what an earlier product has
 * filled in, or what was copied from the line above, except the warehouse and the remark. What the operator has typed
 * stays.
 */
void GoodsLines::forgetProduct(int row)
{
    QStringList columns{u"spbh"_s, u"sptm"_s, u"ggxh"_s, u"spys"_s};
    if (side.sells())
        columns << side.cost;
    if (rows.rowState(row) == DataStore::RowState::New) // unit and price of a stored line have been agreed on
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
    memory(row).forCatalogue = kind.updatesCataloguePrice ? QStringList(side.price) : QStringList();
}

void GoodsLines::retype(int row)
{
    if (!isKnown(row))
        noteName(row);
}

void GoodsLines::take(int row, const FoundProduct &product, Origin origin, const QString &khmc)
{
    // If an unknown barcode was scanned or typed before the product was named, it belongs to this product.
    const QString sptm = rows.text(row, u"sptm"_s);
    const bool keepsBarcode = memory(row).typed.contains(u"sptm") && !sptm.isEmpty() && !productWithBarcode(sptm);
    memory(row) = {.typed = keepsBarcode ? QStringList(u"sptm"_s) : QStringList()};
    rows.setItem(row, u"spmc"_s, product.spmc);
    noteName(row);
    if (origin == Scanned)
        memory(row).forCatalogue << u"sptm"_s;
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
    updateAmount(row);
}

void GoodsLines::price(int row, const FoundProduct &product, Origin origin, const QString &khmc)
{
    // For a customer who hasn't bought the product before, the catalogue's prices are filled in only when a product is
    // scanned in a sale, or typed in a return. Otherwise the price is 0 until the operator enters it.
    const bool isPreset = origin == (kind.isReturn() ? Typed : Scanned);
    memory(row).price = isPreset ? product.spsj1.value_or(0) : 0;
    if (kind.isReturn())
        memory(row).cost = isPreset ? product.spjj.value_or(0) : 0;
    else // the cost is the same for every customer; with 6 places the database gives back the same number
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
    if (!before && kind.isReturn()) // goods that were given away are returned at the price 0
        before = lastSale(spmc, spbh, khmc, true);
    if (line.price)
        rows.setItem(row, side.price, before ? std::get<0>(*before) : *line.price);
    if (line.cost)
        rows.setItem(row, side.cost, before ? std::get<1>(*before) : *line.cost);
    updateAmount(row);
}

/** Sets a cell to its initial value, unless the operator has typed in it. */
void GoodsLines::reset(int row, const QString &column)
{
    if (!memory(row).typed.contains(column))
        rows.setItem(row, column, rows.definition().columns[size_t(rows.columnOf(column))].initial);
}

void GoodsLines::updateAmount(int row)
{
    if (kind.isReturn()) {
        // A return has a negative quantity and positive prices, whichever signs were typed.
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

QString GoodsLines::linesForCatalogue(const QString &column) const
{
    return numbersOf(
        [&](const LineMemory &line) { return line.typed.contains(column) || line.forCatalogue.contains(column); });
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
