#pragma once
#include "datawindow/datastore.h"
#include "xls/n_xls_format.h"
#include <QRectF>

class n_dwr_colors;

/** What the caller of an export may choose. */
struct ExportOptions {
    bool thin_borders = false;                      // around all cells of the table, which lists have anyway
    QString border_start_object, border_end_object; // stand where the table begins and ends; empty: headings and totals
    bool title_option = false;                      // headings of different heights fill the same rows
    QString title_object;                           // the first of them
    int header_option = 0;          // 1: header and headings of groups stay in sight and on every page, 2: the header
    bool repeat_group_bands = true; // false: headings of groups come once, and only the last totals
    bool line_columns = false;      // in a form, columns begin where vertical lines are
    QString skip_line_tag;          // of lines that are left out
    double y_tolerance = 7.5, x_tolerance = 6.5625; // pixels between two edges that are meant as one
};

/** Rows or columns of a sheet, from the first to the last. They count from 1, rows in their band. */
struct Span {
    int first = 1, last = 1;
    bool meets(const Span &other) const { return first <= other.last && other.first <= last; }
    Span with(const Span &other) const { return {std::min(first, other.first), std::max(last, other.last)}; }
};

/** An object in its band. Lengths are pixels, of which an inch has 96. */
struct PlacedItem {
    const Item *item;
    QRectF place;
    double blank; // how wide one is in its letters
    bool isTitle, isBoxed, wraps;
    Span rows = {};
};

/** A horizontal line is below its row, and a vertical one left of its column: above the first row it has row 0. */
struct PlacedLine {
    const Item *item;
    QRectF place;
    int style, color; // as of a cell's border
    Span rows = {}, columns = {};
    bool isHorizontal() const { return place.width() > 4.375; }
};

/** A cell, or several that are merged. Objects that stand too close to have cells of their own share one. */
struct SheetCell {
    Span rows, columns;
    std::vector<const PlacedItem *> objects = {}; // from left to right
    std::map<int, n_xls_format> looks = {};       // the writer's, for each kind of content
};

struct InnerReport;

struct BandLayout {
    const Band *band;
    double height;
    bool grows = false; // with its texts
    std::vector<PlacedItem> objects = {};
    std::vector<PlacedLine> lines = {};
    std::vector<InnerReport> reports = {};

    std::vector<double> rowHeights = {}; // pixels
    std::vector<SheetCell> cells = {};

    // In which rows of the sheet these begin, and what follows them: when it was written first, and last
    std::vector<int> firstPlace = {}, lastPlace = {};
};

struct ReportLayout {
    Definition::Style style;
    std::vector<BandLayout> bands = {}; // in the order of the dataobject
    Span columns = {};                  // of the sheet, that it takes
};

/** A report inside another. Its bands come below an empty row, unless they follow those of another such report. */
struct InnerReport : PlacedItem {
    std::shared_ptr<const DataStore> design; // without rows; the layout points into it
    ReportLayout layout;
};

/** Works on all bands of a report, and of those inside it. */
template <class Work> void forEachBand(ReportLayout &report, const Work &work)
{
    for (BandLayout &band : report.bands) {
        work(band);
        for (InnerReport &inner : band.reports)
            forEachBand(inner.layout, work);
    }
}

// The steps from a dataobject to the cells of a sheet. Each adds to what the ones before it have found.

/**
 * Reads what stands in the bands. What an expression places stands where it does for that row. A report inside another
 * shows what begins within its place there; one that counts in other units is left out, and the operator told.
 */
ReportLayout of_collect_objects(const DataStore &store, int row, const ExportOptions &options, n_dwr_colors &colors,
                                const QRectF *inside = nullptr);
/** Where the sheet's columns begin, and where the last one ends. */
std::vector<double> of_build_columns(ReportLayout &report, const ExportOptions &options);
void of_build_rows(ReportLayout &report, const ExportOptions &options);
void of_analyse_cells(ReportLayout &report, const std::vector<double> &columns, const ExportOptions &options);

/** The row in which the column titles begin; 0: there are none. */
int firstHeading(const BandLayout &header, const ExportOptions &options);
