#pragma once
#include "datawindow/datastore.h"
#include "xls/n_xls_format.h"
#include <QRectF>

class n_dwr_colors;

/** The options of an export. */
struct ExportOptions {
    bool thin_borders = false; // true: all cells of the table get borders, as always in lists
    // The objects in the first and last row of that table. Empty: from the column titles to the row above the footer.
    QString border_start_object, border_end_object;
    bool title_option = false; // true: column titles of different heights fill the same rows
    QString title_object;      // the first column title; empty: the first object named <column>_t
    // What stays in sight and is printed on every page. 0: nothing, 1: the header and the first group's headings, while
    // those of other groups are left out, 2: the header.
    int header_option = 0;
    bool repeat_group_bands = true; // false: only the first group's headings and the last group's totals are shown
    bool line_columns = false;      // true: in a form, columns begin at vertical lines
    QString skip_line_tag;          // lines with this tag are left out
    double y_tolerance = 7.5, x_tolerance = 6.5625; // pixels; edges that are closer count as one
};

/** A range of rows or columns, counted from 1. In a layout, rows count from the beginning of their band. */
struct Span {
    int first = 1, last = 1;
    bool meets(const Span &other) const { return first <= other.last && other.first <= last; }
    Span with(const Span &other) const { return {std::min(first, other.first), std::max(last, other.last)}; }
};

/** An object of the report and its place in its band. All lengths in a layout are pixels, 96 to the inch. */
struct PlacedItem {
    const Item *item;
    QRectF place;
    double blankWidth; // the width of a blank in the object's font, made bold
    bool isTitle, isBoxed, wraps;
    Span rows = {};
};

/**
 * A line of the report. A horizontal line runs below its row, or above the first row if it has row 0. A vertical line
 * runs to the left of its column; a line at the right end of the sheet has the number after the last column.
 */
struct PlacedLine {
    const Item *item;
    QRectF place;
    int style, color; // border style and palette index, as in n_xls_format
    Span rows = {}, columns = {};
    bool isHorizontal() const { return place.width() > 4.375; } // 20 units, see Definition::Unit
};

/** A cell, or several merged ones. Objects that are too close to each other for separate cells share one. */
struct SheetCell {
    Span rows, columns;
    std::vector<const PlacedItem *> objects = {}; // from left to right
    std::map<int, n_xls_format> looks = {};       // filled by ReportWriter: the format for each kind of content
};

struct InnerReport;

struct BandLayout {
    const Band *band;
    double height;
    bool grows = false; // true if a text in it may take several lines
    std::vector<PlacedItem> objects = {};
    std::vector<PlacedLine> lines = {};
    std::vector<InnerReport> reports = {};

    std::vector<double> rowHeights = {}; // pixels
    std::vector<SheetCell> cells = {};

    // The sheet row in which each row of the band begins, and as the last number the sheet row below the band. A band
    // may be written many times: firstSheetRows is from the first time, lastSheetRows from the last.
    std::vector<int> firstSheetRows = {}, lastSheetRows = {};
};

struct ReportLayout {
    Definition::Style style;
    std::vector<BandLayout> bands = {}; // in the order of the dataobject
    Span columns = {};                  // the columns of the sheet that the report takes
};

/** A report inside another. An empty row separates it from what is above, unless that is another inner report. */
struct InnerReport : PlacedItem {
    std::shared_ptr<const DataStore> design; // has no rows; owns the definition that the layout points to
    ReportLayout layout;
};

/** Calls work for each band of a report and of the reports inside it. */
template <class Work> void forEachBand(ReportLayout &report, const Work &work)
{
    for (BandLayout &band : report.bands) {
        work(band);
        for (InnerReport &inner : band.reports)
            forEachBand(inner.layout, work);
    }
}

// The steps from a dataobject to the cells of a sheet, in this order. Each adds to the layout of the step before.

/**
 * Collects the objects and lines of all bands. Where an expression gives their place, it is computed for the given row.
 * For a report inside another, `inside` is its place there, and objects that begin to the right of it are left out. An
 * inner report with other units than the outer one is left out, after a message to the operator.
 */
ReportLayout of_collect_objects(const DataStore &store, int row, const ExportOptions &options, n_dwr_colors &colors,
                                const QRectF *inside = nullptr);
/** Returns the left edges of the sheet's columns, and as the last number the right edge of the last column. */
std::vector<double> of_build_columns(ReportLayout &report, const ExportOptions &options);
void of_build_rows(ReportLayout &report, const ExportOptions &options);
void of_analyse_cells(ReportLayout &report, const std::vector<double> &columns, const ExportOptions &options);

/** Returns the row of the header in which the column titles begin, or 0 if there are none. */
int firstHeading(const BandLayout &header, const ExportOptions &options);
