#include "datawindow/report.h"
#include <QApplication>
#include <QPainter>
#include <QTextLayout>
#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

constexpr int padding = 2;         // pixels on either side of a text in its box
constexpr double narrowest = 0.75; // the smallest font for a text that is too wide, as a part of its normal size

std::pair<double, double> pixelsOf(Definition::Units units)
{
    switch (units) {
    case Definition::Unit:
        return {7 / 32.0, 1 / 4.0};
    case Definition::Inch:
        return {0.096, 0.096};
    case Definition::Centimetre:
        return {0.096 / 2.54, 0.096 / 2.54};
    default:
        return {1, 1};
    }
}

bool isPageBand(const Band &band, QStringView name)
{
    return band.name == name || (band.name.startsWith(name) && band.name[name.size()] == u'[');
}

std::vector<BandRow> bandRows(const DataStore &store)
{
    const Definition &d = store.definition();
    std::vector<BandRow> all;
    bool newPage = false;
    const auto add = [&](const Band *band, int row, int rowsInBand = 1) {
        if (band)
            all.push_back({band, row, rowsInBand, std::exchange(newPage, false)});
    };
    const int levels = int(d.groups.size()), rows = store.rowCount();
    std::vector<const Band *> headers(size_t(levels) + 1), trailers(size_t(levels) + 1);
    std::vector<int> begins(size_t(rows) + 1, levels + 1); // for each row, the outermost level with a new group
    for (int level = levels; level > 0; --level) {
        headers[size_t(level)] = d.band(u"header.%1"_s.arg(level));
        trailers[size_t(level)] = d.band(u"trailer.%1"_s.arg(level));
        for (int row : store.groupStarts(level))
            begins[size_t(row)] = level;
    }
    begins.back() = 1;

    const Band *detail = d.band(u"detail");
    all.reserve(size_t(rows) + 1);
    for (int row = 0, next; row < rows; row = next) {
        for (int level = begins[size_t(row)]; level <= levels; ++level) {
            newPage |= row > 0 && d.groups[size_t(level) - 1].newPage;
            add(headers[size_t(level)], row);
        }
        next = row + 1;
        while (next < std::min(rows, row + d.rowsPerDetail) && begins[size_t(next)] > levels)
            ++next;
        add(detail, row, next - row);
        for (int level = levels; level >= begins[size_t(next)]; --level)
            add(trailers[size_t(level)], next - 1);
    }
    add(d.band(u"summary"), std::max(0, rows - 1));
    return all;
}

QFont fontOf(const DataStore &store, const Item &item, int row, double scale)
{
    QFont font;
    font.setFamilies({store.propertyAt(row, item.font.face), QApplication::font().family()});
    font.setBold(store.propertyAt(row, item.font.bold));
    font.setItalic(store.propertyAt(row, item.font.italic));
    font.setPixelSize(std::max(1, qRound(store.propertyAt(row, item.font.size) * 96 / 72.0 * scale)));
    return font;
}

/** A text in as many lines as it needs. A word breaks only where it is wider than a whole line. */
struct Lines : QTextLayout {
    double height = 0;

    Lines(QString text, const QFont &font, double width, Qt::Alignment align = Qt::AlignLeft)
        : QTextLayout(text.replace(u'\n', QChar::LineSeparator), font)
    {
        QTextOption option(align);
        option.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
        setTextOption(option);
        beginLayout();
        for (QTextLine line = createLine(); line.isValid(); line = createLine()) {
            line.setLineWidth(width);
            line.setPosition({0, std::ceil(height)});
            height = line.y() + line.ascent() + line.descent();
        }
        endLayout();
    }
};

double moreHeight(const DataStore &store, const Item &item, int row, double scale)
{
    const double width = store.propertyAt(row, item.width) * pixelsOf(store.definition().units).first - 2 * padding;
    const Lines lines(store.shownText(row, item), fontOf(store, item, row, scale), width * scale);
    return lines.lineAt(lines.lineCount() - 1).y();
}

Report::Report(const DataStore &store, double scale) : store(store), d(store.definition()), scale(scale)
{
    std::tie(unitX, unitY) = pixelsOf(d.units);
    unitX *= scale;
    unitY *= scale;

    for (const Item &item : d.items)
        if (d.isShown(item) && (item.type == Item::Report || item.wrap || isListed(item)))
            growing.push_back(&item);

    const std::vector<BandRow> rows = bandRows(store);
    strips.reserve(rows.size());
    for (const BandRow &next : rows) {
        const double top = height();
        strips.push_back({next, top, top + heightOf(*next.band, next.row)});
    }
}

double Report::heightOf(const Band &band, int row) const
{
    const double height = band.height * unitY;
    double needed = height;
    for (const Item *item : growing) {
        if (item->band != band.name || !store.propertyAt(row, item->visible))
            continue;
        const QRectF box = boxOf(*item, row);
        if (item->type != Item::Report) {
            needed = std::max(needed, height + box.height() - store.propertyAt(row, item->height) * unitY);
        } else {
            const Report inner(store.nested(row, *item), scale);
            needed = std::max(needed, box.top() + inner.headerHeight() + inner.height());
        }
    }
    return needed;
}

double Report::width() const
{
    double right = 0;
    for (const Item &item : d.items)
        if (d.isShown(item))
            right = std::max(right, boxOf(item, 0).right());
    return right + scale; // room for the line right of the last column
}

double Report::fixedHeight(QStringView name) const
{
    double height = 0;
    for (const Band &band : d.bands)
        if (isPageBand(band, name))
            height += heightOf(band, 0);
    return height;
}

QRectF Report::boxOf(const Item &item, int row) const
{
    QRectF box(store.propertyAt(row, item.x) * unitX, store.propertyAt(row, item.y) * unitY,
               store.propertyAt(row, item.width) * unitX, store.propertyAt(row, item.height) * unitY);
    if (wraps(item, row))
        box.setHeight(box.height() + moreHeight(store, item, row, scale));
    return box;
}

/** True if the item is a text column of a list. The columns of a list are only as wide as the screen allows, so on
 * paper such texts may take several lines. Sparse and computed columns are left out: their texts keep to one line. */
bool Report::isListed(const Item &item) const
{
    return d.style == Definition::Grid && item.type == Item::Column && item.band == "detail"_L1 &&
           item.valueType.kind == DataType::Text && !std::ranges::count(d.sparse, item.column);
}

/** True if a text takes as many lines as it needs. In a list, it does so only if smaller letters don't make it fit. */
bool Report::wraps(const Item &item, int row) const
{
    if (item.wrap || !isListed(item))
        return item.wrap;
    const QString text = store.shownText(row, item);
    const double room = (store.propertyAt(row, item.width) * unitX - 2 * padding * scale) / narrowest;
    const double widest = store.propertyAt(row, item.font.size) * 96 / 72.0 * scale; // no letter is wider than this
    return double(text.size()) * widest > room &&
           QFontMetricsF(fontOf(store, item, row, scale)).horizontalAdvance(text) > room;
}

const Report::Strip *Report::stripAt(double y) const
{
    const auto found = std::ranges::upper_bound(strips, y, {}, &Strip::bottom);
    return y < 0 || found == strips.end() ? nullptr : &*found;
}

const Report::Strip *Report::stripOf(int row) const
{
    auto behind = std::ranges::upper_bound(strips, row, {}, &Strip::row);
    while (behind != strips.begin())
        if ((--behind)->band->name == "detail"_L1)
            return &*behind;
    return nullptr;
}

int Report::lastRowAbove(double y) const
{
    const auto last = std::ranges::lower_bound(strips, y, {}, &Strip::bottom);
    return last == strips.end() ? 0 : last->row + last->rows - 1;
}

int Report::rowOf(const Item &item, int row) const
{
    const int shown = row + item.rowInDetail - 1;
    return shown == row || (shown < store.rowCount() && stripOf(shown) == stripOf(row)) ? shown : -1;
}

const Item *Report::itemAt(const Strip &strip, QPointF position) const
{
    const auto found = std::ranges::find_if(d.items, [&](const Item &item) {
        return item.band == strip.band->name && boxOf(item, strip.row).contains(position);
    });
    return found == d.items.end() ? nullptr : &*found;
}

std::vector<double> Report::pages(double room) const
{
    std::vector<double> begins = {0};
    // The top of the bands that must share a page: a group's heading and first row, the summary and the band above it.
    double together = 0;
    bool afterHeading = false;
    for (const Strip &strip : strips) {
        const bool closesPage =
            strip.band->name == "summary"_L1 && together > begins.back() && strip.bottom - together <= room;
        if (!afterHeading && !closesPage)
            together = strip.top;
        const bool full = strip.bottom > begins.back() + room;
        if (together > begins.back() && (full || strip.newPage))
            begins.push_back(together);
        while (strip.bottom > begins.back() + room)
            begins.push_back(begins.back() + room);
        afterHeading = strip.band->name.startsWith("header."_L1);
    }
    return begins;
}

void Report::paint(QPainter &painter, double from, double to) const
{
    painter.save();
    painter.translate(0, -from);
    auto strip = std::ranges::upper_bound(strips, from, {}, &Strip::bottom);
    for (; strip != strips.end() && strip->top < to; ++strip) {
        painter.save();
        painter.translate(0, strip->top);
        paintBand(painter, *strip->band, strip->row, strip->bottom - strip->top);
        painter.restore();
    }
    painter.restore();
}

void Report::paintFixed(QPainter &painter, QStringView name, int row) const
{
    painter.save();
    for (const Band &band : d.bands)
        if (isPageBand(band, name)) {
            const double height = heightOf(band, 0); // the same on each page
            paintBand(painter, band, row, height);
            painter.translate(0, height);
        }
    painter.restore();
}

void Report::paintBand(QPainter &painter, const Band &band, int row, double height) const
{
    if (height <= 0)
        return;
    if (const int color = store.propertyAt(row, band.color); color != transparent)
        painter.fillRect(QRectF(0, 0, width(), height), toColor(color));
    if (d.style == Definition::Grid && band.name == "summary"_L1) { // one box around all totals
        painter.save();
        painter.setPen(QPen(painter.pen().color(), scale / 2));
        painter.drawRect(QRectF(unitX / 2, 0, width() - scale - unitX / 2, height));
        painter.restore();
    }
    for (const Item &item : d.items) {
        if (item.band != band.name || !d.isShown(item))
            continue;
        if (const int shown = rowOf(item, row); shown >= 0 && store.propertyAt(shown, item.visible))
            paintItem(painter, item, shown, height);
    }
}

void Report::paintItem(QPainter &painter, const Item &item, int row, double bandHeight) const
{
    const QRectF box = boxOf(item, row);
    const QPen text = painter.pen();
    const int color = store.propertyAt(row, item.color);
    const QColor ink = color ? toColor(color) : text.color();

    if (item.type == Item::Line) {
        const Qt::PenStyle styles[] = {Qt::SolidLine, Qt::DashLine, Qt::DotLine};
        painter.setPen(QPen(ink, item.thickness * unitY, styles[item.pen]));
        painter.drawLine(box.topLeft(), box.bottomRight());
    } else if (item.type == Item::Report) {
        const Report inner(store.nested(row, item), scale);
        painter.save();
        painter.translate(box.topLeft());
        inner.paintHeader(painter);
        painter.translate(0, inner.headerHeight());
        inner.paint(painter, 0, inner.height());
        painter.restore();
    } else {
        if (const int background = store.propertyAt(row, item.background); background != transparent)
            painter.fillRect(box, toColor(background));
        if (d.style == Definition::Grid || item.border != Item::NoBorder) {
            painter.setPen(QPen(text.color(), scale / 2));
            painter.drawRect(
                d.style == Definition::Grid ? QRectF(box.left() - unitX / 2, 0, box.width() + unitX, bandHeight) : box);
        }
        painter.setPen(ink);
        paintText(painter, item, row, box.adjusted(padding * scale, 0, -padding * scale, 0));
    }
    painter.setPen(text);
}

void narrow(QPainter &painter, const QString &text, double width)
{
    const double needed = painter.fontMetrics().horizontalAdvance(text);
    if (needed <= width)
        return;
    QFont font = painter.font();
    font.setPixelSize(std::max(1, int(painter.fontInfo().pixelSize() * std::max(narrowest, width / needed))));
    painter.setFont(font);
}

/** Paints the text of an item. One that is too wide for its box takes more lines or smaller letters, and is cut if that
 * isn't enough; numbers are never cut. */
void Report::paintText(QPainter &painter, const Item &item, int row, const QRectF &box) const
{
    QString text = store.shownText(row, item);
    if (item.type == Item::Column && d.columns[size_t(item.column)].edit.style == Edit::CheckBox)
        text = text == d.columns[size_t(item.column)].edit.values[0].first ? u"✓"_s : QString();
    if (text.isEmpty())
        return;
    painter.setFont(fontOf(store, item, row, scale));

    const Qt::Alignment align = store.propertyAt(row, item.align);
    const bool isNumber = item.valueType.kind == DataType::Number;
    if (!isNumber && (wraps(item, row) || box.height() >= 2 * painter.fontMetrics().height())) {
        const Lines lines(text, painter.font(), box.width(), align);
        lines.draw(&painter, {box.left(), box.center().y() - lines.height / 2});
        return;
    }
    narrow(painter, text, box.width());
    painter.drawText(box, int(align | Qt::AlignVCenter) | (isNumber ? Qt::TextDontClip : 0),
                     isNumber ? text : painter.fontMetrics().elidedText(text, Qt::ElideRight, int(box.width()) + 1));
}
