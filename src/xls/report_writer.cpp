#include "xls/report_writer.h"
#include "datawindow/format.h"
#include "xls/n_cst_unicode.h"
#include "xls/n_dwr_colors.h"
#include <QRegularExpression>
#include <cmath>
#include <numeric>

using namespace Qt::StringLiterals;

/** Returns all strips of the page's header or footer (name). They show the values of the given row. */
static std::vector<BandRow> fixedBands(const Definition &d, QStringView name, int row = 0)
{
    std::vector<BandRow> bands;
    for (const Band &band : d.bands)
        if (isPageBand(band, name))
            bands.push_back({&band, row, 1});
    return bands;
}

/**
 * Returns false if the group headings are just column titles for each printed page, which a sheet needs only once:
 * there is one level of groups, each group begins a new page, its heading has only texts and lines, and it has no
 * totals.
 */
static bool repeatsGroupBands(const Definition &d)
{
    const auto tellsOfGroup = [](const Item &item) {
        const bool isFixed = item.type == Item::Text || item.type == Item::Line;
        return item.band == "trailer.1"_L1 || (item.band == "header.1"_L1 && !isFixed);
    };
    return d.groups.size() != 1 || !d.groups[0].newPage || std::ranges::any_of(d.items, tellsOfGroup);
}

std::vector<BandRow> of_find_group_bands(const DataStore &store, const ExportOptions &options)
{
    const Definition &d = store.definition();
    const bool repeats = options.repeat_group_bands && repeatsGroupBands(d);
    std::vector<BandRow> bands = fixedBands(d, u"header");
    bool newPage = false;
    for (BandRow next : bandRows(store)) {
        newPage |= next.newPage && repeats;
        if (next.band->name.startsWith("header."_L1) && next.row > 0 && (!repeats || options.header_option == 1))
            continue;
        if (next.band->name.startsWith("trailer."_L1) && next.row < store.rowCount() - 1 && !repeats)
            continue;
        next.newPage = std::exchange(newPage, false);
        bands.push_back(next);
    }
    std::ranges::copy(fixedBands(d, u"footer", std::max(0, store.rowCount() - 1)), std::back_inserter(bands));
    return bands;
}

/** Returns the bands of a report inside another: it has no group headings, no footer and no page breaks. */
static std::vector<BandRow> innerBands(const DataStore &store)
{
    std::vector<BandRow> bands = fixedBands(store.definition(), u"header");
    for (const BandRow &next : bandRows(store))
        if (!next.band->name.startsWith("header."_L1))
            bands.push_back({next.band, next.row, next.rows});
    return bands;
}

int ReportWriter::of_write_bands(const std::vector<BandRow> &bands, ReportLayout &layout, const DataStore &store,
                                 int above)
{
    for (const BandRow &next : bands) {
        BandLayout &band = layout.bands[size_t(next.band - store.definition().bands.data())];
        if (next.newPage)
            sheet.of_add_page_break(above);
        above = of_write_band(band, layout.columns, store, next, above);
    }
    return above;
}

/** The kinds of values for which a cell has different formats. Words is a text of one line, Lines one of several. */
enum Content { Words, Lines, Whole, Fraction, Day, Moment };
static Content contentOf(const Value &value)
{
    if (const auto number = value.number())
        return *number == number->rounded(0) ? Whole : Fraction;
    if (value.isMoment())
        return value.time() == QTime(0, 0) ? Day : Moment;
    return value.view().contains(u'\n') ? Lines : Words;
}

/** Returns whether a cell may have different formats for values of the same kind. */
static bool varies(const SheetCell &cell, const Band &band)
{
    const auto isComputed = [](const PlacedItem *object) {
        const Item &i = *object->item;
        return i.rowInDetail > 1 || i.visible.expression || i.format.expression || i.align.expression ||
               i.color.expression || i.background.expression || i.font.face.expression || i.font.size.expression ||
               i.font.bold.expression || i.font.italic.expression;
    };
    return cell.objects.size() > 1 || band.color.expression || std::ranges::any_of(cell.objects, isComputed);
}

int ReportWriter::of_write_band(BandLayout &band, const Span &across, const DataStore &store, const BandRow &at,
                                int above)
{
    const std::vector<int> &rows = band.lastSheetRows = of_write_nested(band, store, at, above);
    if (band.firstSheetRows.empty())
        band.firstSheetRows = rows;
    heights.resize(std::max(heights.size(), size_t(rows.back())));
    for (size_t row = 0; row < band.rowHeights.size(); ++row) {
        double more = 0;
        for (const PlacedItem &object : band.objects)
            if (object.item->wrap && object.rows.last == int(row) + 1 && store.propertyAt(at.row, object.item->visible))
                more = std::max(more, moreHeight(store, *object.item, at.row, 1));
        double &height = heights[size_t(rows[row])];
        height = std::max(height, band.rowHeights[row] + more);
    }
    if (const int fill = fillOf(store.propertyAt(at.row, band.band->color)))
        sheet.of_change_look({rows.front(), across.first, rows.back() - 1, across.last}, [fill](n_xls_format &look) {
            if (look.bg_color == n_xls_format::systemBackground) // an inner report keeps its own
                look.of_set_bg_color(fill);
        });
    for (SheetCell &cell : band.cells) {
        const Shown shown = of_get_value(cell, store, at);
        const auto [look, isNew] = cell.looks.try_emplace(contentOf(shown.value));
        if (isNew || varies(cell, *band.band))
            look->second = lookOf(cell, shown, band, store, at.row);
        write(shown, look->second,
              {rows[size_t(cell.rows.first) - 1], cell.columns.first, rows[size_t(cell.rows.last) - 1],
               cell.columns.last});
    }
    for (const PlacedLine &line : band.lines)
        if (store.propertyAt(at.row, line.item->visible))
            drawLine(line, rows);
    return rows.back() - 1;
}

/** A line becomes a border of the cells beside it. */
void ReportWriter::drawLine(const PlacedLine &line, const std::vector<int> &rows)
{
    using Look = n_xls_format;
    const auto draw = [&](const n_xls_range &along, int Look::*border, int Look::*color) {
        sheet.of_change_look(along, [&](Look &look) {
            look.*border = line.style;
            look.*color = line.color;
        });
    };
    const auto [left, right] = line.columns;
    const int lastColumn = int(columns.size()) - 1, last = rows[size_t(line.rows.last)] - 1;
    if (!line.isHorizontal()) {
        const int first = rows[size_t(std::max(1, line.rows.first)) - 1];
        if (left > lastColumn)
            draw({first, lastColumn, last, lastColumn}, &Look::border_right, &Look::border_right_color);
        else
            draw({first, left, last, left}, &Look::border_left, &Look::border_left_color);
    } else if (line.rows.last == 0 && rows.size() > 1) {
        draw({last + 1, left, last + 1, right}, &Look::border_top, &Look::border_top_color);
    } else if (last > 0) { // if 0, the sheet begins with the line, and has no cell above it
        draw({last, left, last, right}, &Look::border_bottom, &Look::border_bottom_color);
    }
}

/**
 * Writes the reports inside a band, which push down what is below them. Returns the sheet row in which each row of the
 * band begins, and as the last number the sheet row below the band.
 */
std::vector<int> ReportWriter::of_write_nested(BandLayout &band, const DataStore &store, const BandRow &at, int above)
{
    std::vector<int> rows(band.rowHeights.size() + 1);
    std::iota(rows.begin(), rows.end(), above + 1);
    for (InnerReport &inner : band.reports) {
        if (!store.propertyAt(at.row, inner.item->visible))
            continue;
        const DataStore &innerStore = store.nested(at.row, *inner.item);
        const auto isNext = [&inner](const InnerReport &other) { return other.rows.last + 1 == inner.rows.first; };
        const int emptyRow = std::ranges::any_of(band.reports, isNext) ? 0 : 1;
        const int first = rows[size_t(inner.rows.first) - 1];
        const int last = of_write_bands(innerBands(innerStore), inner.layout, innerStore, first - 1 + emptyRow);
        const int more = std::max(0, last + 1 - rows[size_t(inner.rows.last)]);
        for (size_t below = size_t(inner.rows.last); below < rows.size(); ++below)
            rows[below] += more;
    }
    return rows;
}

void ReportWriter::write(const Shown &shown, const n_xls_format &look, const n_xls_range &place)
{
    n_xls_cell cell = sheet.of_get_cell(place.first_row, place.first_col);
    // A cell that shows only the day holds no time. Otherwise a sum "up to 7 March" would leave out that day's sales.
    const bool isDay = look.num_format.contains(u'd') && !look.num_format.contains(u'h');
    cell.setValue(isDay && shown.value.isMoment() ? Value(shown.value.day()) : shown.value);
    cell.setFormat(look);
    if (place.first_row < place.last_row || place.first_col < place.last_col) {
        sheet.of_get_cell(place.last_row, place.last_col).setFormat(look); // for the right and bottom borders
        sheet.of_merge_cells(place.first_row, place.first_col, place.last_row, place.last_col);
    }
    if (shown.repeats)
        repeated.push_back(place);
}

/** A text of blanks is empty, too. */
static bool isEmpty(const Value &value)
{
    return value.isNull() || (value.isText() && value.view().trimmed().isEmpty());
}

/** Returns what a cell shows: the value of its object, or the texts of several objects side by side. */
ReportWriter::Shown ReportWriter::of_get_value(const SheetCell &cell, const DataStore &store, const BandRow &at) const
{
    std::vector<Shown> all;
    for (const PlacedItem *object : cell.objects) {
        const Item &item = *object->item;
        const int row = at.row + item.rowInDetail - 1;
        if (row >= at.row + at.rows || !store.propertyAt(row, item.visible))
            continue;
        const bool repeats = store.repeats(row, item);
        all.push_back({object, row, repeats ? Value() : store.shownValue(row, item), repeats});
    }
    if (all.empty())
        return {};
    Shown whole = all.front(); // the cell has the look of this object
    whole.value = {};
    std::erase_if(all, [](const Shown &shown) { return isEmpty(shown.value); });
    if (all.size() == 1 && !all.front().value.isText())
        whole.value = all.front().value;
    else if (!all.empty())
        whole.value = of_join(all, columns[size_t(cell.columns.first) - 1], store);
    return whole;
}

/** Returns how many blanks fill the room (pixels) before an object, less a fifth, since blanks are wide in a sheet. */
static int of_text_width(double room, const PlacedItem &object)
{
    constexpr double least = 11;
    const int blanks = room > least ? int(room / object.blankWidth) : 0;
    return blanks - int(std::ceil(blanks / 5.0));
}

/**
 * Joins the texts of objects that share a cell. Blanks keep each text as far from the cell's left edge as in the
 * report. The bytes in GBK measure a text: a Chinese character has two, and is as wide as two blanks.
 */
QString ReportWriter::of_join(const std::vector<Shown> &all, double left, const DataStore &store) const
{
    QString line;
    for (const auto &[object, row, value, repeats] : all) {
        const Item &item = *object->item;
        QString text = value.isMoment() ? store.shownText(row, item) : formatted(value);
        if (item.type == Item::Text)
            text.remove(u'"');
        const Qt::AlignmentFlag align = store.propertyAt(row, item.align);
        const bool isLeft = align != Qt::AlignRight && align != Qt::AlignHCenter;
        if (const int blanks = of_text_width(object->place.left() - left, *object);
            blanks > 0 && (isLeft || all.size() > 1))
            line += QString(std::max<qsizetype>(0, blanks - of_from_unicode(line).size()), u' ');
        line += text;
    }
    return line;
}

/** Puts quotes around the words in a display format, as sheets require: 0.00 kg becomes 0.00 "kg". */
static QString quoteWords(QString pattern, bool isMoment)
{
    static const auto except = [](const QString &placeholder) {
        return QRegularExpression(
            uR"((?:\\.|"[^"]*"|\[[^]]*\]|%1)(*SKIP)(*FAIL)|((?:(?!%1)\p{L})+))"_s.arg(placeholder));
    };
    static const QRegularExpression ofMoments = except(u"(?i:am/pm)|[ymdhs]"_s), ofNumbers = except(u"E[+-]"_s);
    return pattern.replace(isMoment ? ofMoments : ofNumbers, uR"("\1")"_s);
}

/** Returns the sheet's number format for a display format of the report. */
static QString of_convert_format(const QString &format, const Value &value)
{
    QString pattern = patternOf(value, format).toString();
    if (contentOf(value) <= Lines || pattern.isEmpty() || format.contains(u'@'))
        return u"General"_s;
    static const QRegularExpression optionalPlaces(u"\\.#+"_s); // a sheet would show 12 as "12."
    if (contentOf(value) == Whole)
        pattern.remove(optionalPlaces);
    return quoteWords(pattern.section(u';', 0, 2).replace(u'\'', u'"'), value.isMoment());
}

/** Returns the palette index of a background colour; 0 if it is transparent, or black, which would hide the text. */
int ReportWriter::fillOf(int color) const
{
    const int rgb = n_dwr_colors::of_to_rgb(color);
    return rgb == 0 || rgb == transparent ? 0 : colors.of_get_color_index(rgb);
}

n_xls_format ReportWriter::lookOf(const SheetCell &cell, const Shown &shown, const BandLayout &band,
                                  const DataStore &store, int row) const
{
    n_xls_format look;
    if (band.grows || contentOf(shown.value) == Lines)
        look.of_set_v_align(0); // top, level with the first line of a long text
    const auto paint = [&](int color) {
        if (const int fill = fillOf(color))
            look.of_set_bg_color(fill);
    };
    paint(store.propertyAt(row, band.band->color));
    if (!shown.object)
        return look;

    const Item &item = *shown.object->item;
    const auto at = [&](const auto &property) { return store.propertyAt(shown.row, property); };
    look.of_set_font_name(at(item.font.face));
    look.of_set_font_size(at(item.font.size));
    look.of_set_bold(at(item.font.bold));
    look.of_set_font_italic(at(item.font.italic));
    look.of_set_font_color(colors.of_get_color_index(n_dwr_colors::of_to_rgb(at(item.color))));
    paint(at(item.background));
    look.of_set_h_align(at(item.align) == Qt::AlignRight ? 3 : at(item.align) == Qt::AlignHCenter ? 2 : 1);
    look.of_set_text_wrap(shown.object->wraps || cell.rows.first < cell.rows.last);
    look.of_set_num_format(of_convert_format(at(item.format), shown.value));
    if (shown.object->isBoxed)
        look.of_set_border(1);
    return look;
}

void ReportWriter::of_set_heights()
{
    constexpr double pixelsPerPoint = 1.225; // really 1.333; the smaller number makes rows higher than the letters need
    for (size_t row = 1; row < heights.size(); ++row)
        if (heights[row] > 0)
            sheet.of_set_row_height(int(row) - 1, heights[row] / pixelsPerPoint);
}

void ReportWriter::of_draw_borders(const Span &rows)
{
    if (rows.first >= rows.last)
        return;
    sheet.of_change_look({rows.first, 1, rows.last, int(columns.size()) - 1},
                         [](n_xls_format &look) { look.of_set_border(1); });
    for (const auto &[top, left, bottom, right] : repeated) {
        sheet.of_change_look({top - 1, left, top - 1, right}, [](n_xls_format &look) { look.of_set_border_bottom(0); });
        sheet.of_change_look({top, left, bottom, right}, [](n_xls_format &look) { look.of_set_border_top(0); });
    }
}
