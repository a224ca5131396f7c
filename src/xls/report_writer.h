#pragma once
#include "datawindow/report.h"
#include "xls/n_xls_worksheet.h"
#include "xls/report_layout.h"

/** The bands of a report as a sheet shows them, from its header to its footer. */
std::vector<BandRow> of_find_group_bands(const DataStore &store, const ExportOptions &options);

/** Writes the bands of a report into the cells that its layout has for them. */
class ReportWriter
{
public:
    ReportWriter(n_xls_worksheet &sheet, n_dwr_colors &colors, const std::vector<double> &columns)
        : sheet(sheet), colors(colors), columns(columns)
    {
    }

    /** Begins below the given sheet row, and answers with the last one that it takes. */
    int of_write_bands(const std::vector<BandRow> &bands, ReportLayout &layout, const DataStore &store, int above);
    void of_set_heights();                  // of all rows, when the last band is written
    void of_draw_borders(const Span &rows); // around all cells, but not between rows that show a value once

private:
    struct Shown { // by an object or a cell, in a row of the store
        const PlacedItem *object = nullptr;
        int row = 0;
        Value value = {};
        bool repeats = false; // the value of the row above, which isn't shown again
    };

    int of_write_band(BandLayout &band, const Span &across, const DataStore &store, const BandRow &at, int above);
    std::vector<int> of_write_nested(BandLayout &band, const DataStore &store, const BandRow &at, int above);
    void drawLine(const PlacedLine &line, const std::vector<int> &rows);
    void write(const Shown &shown, const n_xls_format &look, const n_xls_range &place);
    Shown of_get_value(const SheetCell &cell, const DataStore &store, const BandRow &at) const;
    QString of_join(const std::vector<Shown> &all, double left, const DataStore &store) const;
    int fillOf(int color) const;
    n_xls_format lookOf(const SheetCell &cell, const Shown &shown, const BandLayout &band, const DataStore &store,
                        int row) const;

    n_xls_worksheet &sheet;
    n_dwr_colors &colors;
    const std::vector<double> &columns; // where they begin
    std::vector<double> heights;        // of each row, in pixels; a report inside shares some with the one around it
    std::vector<n_xls_range> repeated;
};
