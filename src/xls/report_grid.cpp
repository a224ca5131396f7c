#include "xls/report_layout.h"
#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

/** In a table drawn with lines, enlarges each object to the lines around it, if no other object is between them. */
static void fillBoxes(BandLayout &band, const ExportOptions &options)
{
    constexpr double farAway = 1e6;
    for (PlacedItem &object : band.objects) {
        const QRectF place = object.place;
        QRectF box(QPointF(-farAway, 0), QPointF(farAway, band.height));
        for (const PlacedLine &line : band.lines) {
            const QRectF &at = line.place;
            if (line.isHorizontal() && at.left() < place.right() && at.right() > place.left()) {
                if (at.top() <= place.top() + options.y_tolerance)
                    box.setTop(std::max(box.top(), at.top()));
                else if (at.top() >= place.bottom() - options.y_tolerance)
                    box.setBottom(std::min(box.bottom(), at.top()));
            } else if (!line.isHorizontal() && at.top() <= place.top() + options.y_tolerance &&
                       at.bottom() >= place.bottom() - options.y_tolerance) {
                if (at.left() <= place.left() + options.x_tolerance)
                    box.setLeft(std::max(box.left(), at.left()));
                else if (at.left() >= place.right() - options.x_tolerance)
                    box.setRight(std::min(box.right(), at.left()));
            }
        }
        const auto isInside = [&](const PlacedItem &other) { return box.contains(other.place.center()); };
        if (box.left() > -farAway && box.right() < farAway && std::ranges::count_if(band.objects, isInside) == 1)
            object.place = box;
    }
}

/**
 * A column begins at the left edge of each object, except the title and the objects of the footer, and of each
 * horizontal line that begins to the right of all these. Edges that are close together count as one. In a list, only
 * the objects of the detail band count. With line_columns, columns in a table drawn with lines begin at the vertical
 * lines instead of the objects between them.
 */
std::vector<double> of_build_columns(ReportLayout &report, const ExportOptions &options)
{
    const bool isList = report.style != Definition::Form;
    std::vector<QRectF> objects, verticals, horizontals;
    forEachBand(report, [&](BandLayout &band) {
        if (options.line_columns && !isList)
            fillBoxes(band, options);
        for (const PlacedLine &line : band.lines)
            if (!isList)
                (line.isHorizontal() ? horizontals : verticals).push_back(line.place);
        const QString &name = band.band->name;
        const bool counts = isList ? name == "detail"_L1 : name != "footer"_L1;
        for (const PlacedItem &object : band.objects)
            if (counts && !object.isTitle)
                objects.push_back(object.place);
    });
    if (options.line_columns && !verticals.empty()) {
        const auto [first, last] = std::ranges::minmax(verticals, {}, &QRectF::left);
        const auto isBetween = [from = first.left(), to = last.left()](const QRectF &place) {
            return place.left() > from && place.left() < to;
        };
        if (std::ranges::any_of(verticals, isBetween)) { // there is more than a frame
            std::erase_if(objects, isBetween);
            objects.insert(objects.end(), verticals.begin(), verticals.end());
        }
    }

    std::vector<double> columns;
    double end = 0;
    const auto beginAt = [&](std::vector<QRectF> &places) {
        std::ranges::stable_sort(places, {}, &QRectF::left);
        for (const QRectF &place : places)
            if (columns.empty() || place.left() > columns.back() + options.x_tolerance) {
                columns.push_back(place.left());
                end = place.right();
            } else if (place.left() >= columns.back()) {
                end = std::max(end, place.right()); // the last column is as wide as its widest object
            }
    };
    beginAt(objects);
    beginAt(horizontals); // a line for a signature may be to the right of all objects
    if (columns.empty())
        columns.push_back(0);
    if (columns.size() == 1 || end > columns.back()) // the right border of a table already is the last edge
        columns.push_back(end);
    return columns;
}

/** Returns a place for each empty row between two horizontal lines, which is meant to be filled in by hand. */
static std::vector<QRectF> emptyStrips(const BandLayout &band, const ExportOptions &options)
{
    constexpr double height = 12.5; // also taken as the width, which doesn't matter
    std::vector<QRectF> strips;
    double top = INFINITY;
    for (const PlacedLine &line : band.lines) {
        if (!line.isHorizontal())
            continue;
        const double bottom = line.place.top();
        const auto isInside = [&](const PlacedItem &object) {
            return object.place.top() > top - options.y_tolerance &&
                   object.place.bottom() < bottom + options.y_tolerance;
        };
        if (bottom - top > height && std::ranges::none_of(band.objects, isInside))
            strips.push_back({line.place.left(), top + options.y_tolerance, height, height});
        top = bottom;
    }
    return strips;
}

/**
 * Finds the rows of a band, and which of them each object and line takes. A new row begins with an object that is below
 * an object of the row above, or overlaps it only a little.
 */
static void buildRows(BandLayout &band, const ExportOptions &options)
{
    constexpr double minRowHeight = 15;
    const double overlap = options.y_tolerance / 2;
    const auto top = [](const auto &placed) { return placed.place.top(); };
    std::ranges::stable_sort(band.lines, {}, top);
    std::ranges::stable_sort(band.reports, {}, top);
    std::vector<QRectF> places = emptyStrips(band, options);
    for (const PlacedItem &object : band.objects)
        places.push_back(object.place);
    for (const PlacedItem &inner : band.reports)
        places.push_back(inner.place);
    std::ranges::sort(places, {}, &QRectF::top);

    std::vector<double> tops, ends; // of the rows; a row ends where the first of its objects ends
    for (const QRectF &place : places)
        if (tops.empty() || (place.top() >= ends.back() - overlap && place.top() > tops.back())) {
            tops.push_back(place.top());
            ends.push_back(place.bottom());
        } else {
            ends.back() = std::min(ends.back(), place.bottom());
        }
    const int rows = int(tops.size());
    const auto countUpTo = [](double y, const std::vector<double> &edges) {
        return int(std::ranges::upper_bound(edges, y) - edges.begin());
    };

    const auto rowsOf = [&](const QRectF &place) { // down to the row above the next object
        const auto below = std::ranges::upper_bound(places, place.bottom() - options.y_tolerance, {}, &QRectF::top);
        const int first = countUpTo(place.top(), tops);
        return Span{first, std::max(first, below == places.end() ? rows : countUpTo(below->top(), tops) - 1)};
    };
    for (PlacedItem &object : band.objects)
        object.rows = rowsOf(object.place);
    for (PlacedItem &inner : band.reports)
        inner.rows = rowsOf(inner.place);
    for (PlacedLine &line : band.lines) {
        const double from = line.place.top() + options.y_tolerance, to = line.place.bottom() - options.y_tolerance;
        if (line.isHorizontal())
            line.rows = {countUpTo(from, ends), countUpTo(from, ends)};
        else
            line.rows = {countUpTo(from, tops), countUpTo(to, tops)};
    }

    for (int row = 0; row < rows; ++row) {
        const double begin = row > 0 ? tops[size_t(row)] : 0;
        const double end = row + 1 < rows ? tops[size_t(row) + 1] : band.height;
        band.rowHeights.push_back(std::max(minRowHeight, end - begin));
    }
    // The rows of an inner report are only as high as the objects beside it need, since it adds rows of its own.
    for (const PlacedItem &inner : band.reports)
        for (int row = inner.rows.first; row <= inner.rows.last; ++row) {
            double &height = band.rowHeights[size_t(row) - 1] = minRowHeight;
            for (const PlacedItem &object : band.objects)
                if (object.rows.last == row)
                    height = std::max(height, object.place.bottom() - tops[size_t(row) - 1]);
        }
}

int firstHeading(const BandLayout &header, const ExportOptions &options)
{
    int first = 0;
    for (const PlacedItem &object : header.objects) {
        if (object.item->name.compare(options.title_object, Qt::CaseInsensitive) == 0)
            return object.rows.first;
        if (object.item->name.endsWith("_t"_L1) && (first == 0 || object.rows.first < first))
            first = object.rows.first;
    }
    return first;
}

/** Extends each column heading to the free rows above and below it, so that all headings fill the same rows. */
static void stretchHeadings(BandLayout &header, const ExportOptions &options)
{
    const int first = firstHeading(header, options), last = int(header.rowHeights.size());
    for (PlacedItem &object : header.objects) {
        if (first == 0 || object.rows.first < first)
            continue;
        Span free = {first, last};
        for (const PlacedItem &other : header.objects) {
            if (other.place.left() >= object.place.right() || other.place.right() <= object.place.left())
                continue;
            if (other.rows.last < object.rows.first)
                free.first = std::max(free.first, other.rows.last + 1);
            else if (other.rows.first > object.rows.last)
                free.last = std::min(free.last, other.rows.first - 1);
        }
        object.rows = free;
    }
}

void of_build_rows(ReportLayout &report, const ExportOptions &options)
{
    forEachBand(report, [&](BandLayout &band) { buildRows(band, options); });
    if (options.title_option)
        for (BandLayout &band : report.bands)
            if (band.band->name == "header"_L1)
                stretchHeadings(band, options);
}
