#include "xls/report_layout.h"
#include <algorithm>
#include <cmath>

/**
 * Adds a cell. Where it meets others, one that reaches only a little into its neighbour's place makes room; cells that
 * still meet become one.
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
            const auto both = [](Span a, Span b) { return Span{std::min(a.first, b.first), std::max(a.last, b.last)}; };
            cell.rows = both(cell.rows, other->rows);
            cell.columns = both(cell.columns, other->columns);
            cell.objects.insert(cell.objects.begin(), other->objects.begin(), other->objects.end());
            cells.erase(other);
        }
    }
    cells.push_back(std::move(cell));
}

static void placeObjects(BandLayout &band, const std::vector<double> &columns)
{
    const int count = int(columns.size()) - 1;
    std::ranges::stable_sort(band.objects, {}, [](const PlacedItem &object) { return object.place.left(); });
    for (const PlacedItem &object : band.objects) {
        Span across = {1, count};
        if (!object.isTitle) {
            const auto from = std::ranges::upper_bound(columns, object.place.left()) - columns.begin();
            const auto to = std::ranges::lower_bound(columns, object.place.right()) - columns.begin();
            across.first = std::clamp(int(from), 1, count);
            across.last = std::clamp(int(to), across.first, count);
        }
        addCell(band.cells, {object.rows, across, {&object}}, columns);
    }
}

/** Where no object stands there are cells, too, if the band has lines or a colour. */
static void fillGaps(BandLayout &band, int columns)
{
    for (int row = 1; row <= int(band.rowHeights.size()); ++row)
        for (int column = 1; column <= columns; ++column) {
            const Span here = {row, row}, across = {column, column};
            const auto covers = [&](const SheetCell &cell) {
                return cell.rows.meets(here) && cell.columns.meets(across);
            };
            if (std::ranges::none_of(band.cells, covers))
                band.cells.push_back({here, across});
        }
}

/** Which columns a line goes along, from the nearest edge to the nearest. */
static Span columnsOf(const PlacedLine &line, const std::vector<double> &columns)
{
    const auto columnAt = [&](double x) {
        const auto distance = [x](double edge) { return std::abs(edge - x); };
        return int(std::ranges::min_element(columns, {}, distance) - columns.begin()) + 1;
    };
    const int first = columnAt(line.place.left());
    return {first, std::max(first, columnAt(line.place.right()) - 1)};
}

/** A line becomes the border of all cells beside it. */
static void drawLine(const PlacedLine &line, std::vector<SheetCell> &cells, int lastColumn)
{
    for (SheetCell &cell : cells) {
        using Look = n_xls_format;
        if (line.isHorizontal() && cell.columns.meets(line.columns)) {
            if (cell.rows.last == line.rows.last)
                cell.edges.push_back({&line, &Look::border_bottom, &Look::border_bottom_color});
            else if (cell.rows.first == 1 && line.rows.last == 0)
                cell.edges.push_back({&line, &Look::border_top, &Look::border_top_color});
        } else if (!line.isHorizontal() && cell.rows.meets(line.rows)) {
            if (cell.columns.first == line.columns.first)
                cell.edges.push_back({&line, &Look::border_left, &Look::border_left_color});
            else if (cell.columns.last == lastColumn && line.columns.first > lastColumn)
                cell.edges.push_back({&line, &Look::border_right, &Look::border_right_color});
        }
    }
}

void of_analyse_cells(ReportLayout &report, const std::vector<double> &columns)
{
    const int lastColumn = int(columns.size()) - 1;
    forEachBand(report, [&](BandLayout &band) {
        placeObjects(band, columns);
        const Property<int> &color = band.band->color;
        if (!band.lines.empty() || color.expression || color.value != transparent)
            fillGaps(band, lastColumn);
        for (PlacedLine &line : band.lines) {
            line.columns = columnsOf(line, columns);
            drawLine(line, band.cells, lastColumn);
        }
    });
}
