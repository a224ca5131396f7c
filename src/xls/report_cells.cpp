#include "xls/report_layout.h"
#include <algorithm>
#include <cmath>

/**
 * Adds a cell. If it overlaps another one, and one of the two reaches only a little into a column of the other, that
 * one gives up the column. Otherwise both become one cell.
 */
static void addCell(std::vector<SheetCell> &cells, SheetCell cell, const std::vector<double> &columns)
{
    constexpr double little = 22;
    const auto meets = [&](const SheetCell &other) {
        return other.rows.meets(cell.rows) && other.columns.meets(cell.columns);
    };
    for (auto other = cells.begin(); (other = std::ranges::find_if(cells, meets)) != cells.end();) {
        const size_t first = size_t(cell.columns.first);
        const bool endsHere = other->columns.last == cell.columns.first && cell.columns.last > cell.columns.first;
        if (endsHere && columns[first] - cell.objects.front()->place.left() < little) {
            ++cell.columns.first;
        } else if (other->columns.first < cell.columns.first &&
                   other->objects.back()->place.right() - columns[first - 1] < little) {
            other->columns.last = cell.columns.first - 1;
        } else {
            cell.rows = cell.rows.with(other->rows);
            cell.columns = cell.columns.with(other->columns);
            cell.objects.insert(cell.objects.begin(), other->objects.begin(), other->objects.end());
            cells.erase(other);
        }
    }
    cells.push_back(std::move(cell));
}

/** Returns the columns of the sheet that an object at this place fills. */
static Span columnsOf(const QRectF &place, const std::vector<double> &columns, const ExportOptions &options)
{
    const int count = int(columns.size()) - 1;
    const auto from = std::ranges::upper_bound(columns, place.left() + options.x_tolerance / 2) - columns.begin();
    const auto to = std::ranges::lower_bound(columns, place.right() - options.x_tolerance) - columns.begin();
    const int first = std::clamp(int(from), 1, count);
    return {first, std::clamp(int(to), first, count)};
}

static int nearestEdge(double x, const std::vector<double> &columns)
{
    const auto distance = [x](double edge) { return std::abs(edge - x); };
    return int(std::ranges::min_element(columns, {}, distance) - columns.begin()) + 1;
}

/**
 * Finds the columns of a horizontal line: it begins and ends at the nearest edges of columns, and runs along the whole
 * width of each cell that it touches.
 */
static void placeHorizontal(PlacedLine &line, const std::vector<SheetCell> &cells, const std::vector<double> &columns,
                            const ExportOptions &options)
{
    const double left = line.place.left(), right = line.place.right();
    line.columns = {nearestEdge(left, columns), nearestEdge(right, columns) - 1};
    if (line.columns.last < line.columns.first) // it is short, and in the middle of a column
        line.columns = columnsOf({line.place.center(), QSizeF()}, columns, options);
    for (const SheetCell &cell : cells) {
        const double middle = cell.objects.front()->place.center().x();
        const bool isAbove = cell.rows.last == line.rows.last || (line.rows.last == 0 && cell.rows.first == 1);
        if (isAbove && (cell.columns.meets(line.columns) || (left < middle && middle < right)))
            line.columns = line.columns.with(cell.columns);
    }
}

/**
 * Finds the column of a vertical line: it runs along the nearest edge of a column, but stays between the same objects
 * as in the report, and takes the whole height of each cell that it touches.
 */
static void placeVertical(PlacedLine &line, const std::vector<SheetCell> &cells, const std::vector<double> &columns,
                          const ExportOptions &options)
{
    const double x = line.place.left();
    int column = nearestEdge(x, columns);
    for (const SheetCell &cell : cells) {
        if (!cell.rows.meets(line.rows))
            continue;
        if (cell.objects.back()->place.right() <= x + options.x_tolerance)
            column = std::max(column, cell.columns.last + 1);
        else if (cell.objects.front()->place.left() >= x - options.x_tolerance)
            column = std::min(column, cell.columns.first);
    }
    line.columns = {column, column};

    const int lastColumn = int(columns.size()) - 1;
    for (const SheetCell &cell : cells) {
        const bool isBeside = cell.columns.first == column || (cell.columns.last == lastColumn && column > lastColumn);
        if (isBeside && cell.rows.meets(line.rows))
            line.rows = line.rows.with(cell.rows);
    }
}

void of_analyse_cells(ReportLayout &report, const std::vector<double> &columns, const ExportOptions &options)
{
    report.columns = {1, int(columns.size()) - 1};
    for (BandLayout &band : report.bands) {
        std::ranges::stable_sort(band.objects, {}, [](const PlacedItem &object) { return object.place.left(); });
        for (const PlacedItem &object : band.objects) {
            const Span across = object.isTitle ? report.columns : columnsOf(object.place, columns, options);
            addCell(band.cells, {object.rows, across, {&object}}, columns);
        }
        for (PlacedLine &line : band.lines)
            (line.isHorizontal() ? placeHorizontal : placeVertical)(line, band.cells, columns, options);
        for (InnerReport &inner : band.reports) {
            of_analyse_cells(inner.layout, columns, options);
            inner.layout.columns = columnsOf(inner.place, columns, options);
        }
    }
}
