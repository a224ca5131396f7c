#pragma once
#include "datawindow/report.h"
#include "xls/n_xls_worksheet.h"
#include "xls/report_layout.h"

/** Returns the bands that the sheet shows, from the header to the footer. */
std::vector<BandRow> of_find_group_bands(const DataStore &store, const ExportOptions &options);

/** Writes the bands of a report into the cells that the layout gives them. */
class ReportWriter
{
public:
    ReportWriter(n_xls_worksheet &sheet, n_dwr_colors &colors, const std::vector<double> &columns)
        : sheet(sheet), colors(colors), columns(columns)
    {
    }

    /** Writes the bands below the sheet row `above` and returns the last row that they take. */
    int of_write_bands(const std::vector<BandRow> &bands, ReportLayout &layout, const DataStore &store, int above);
    void of_set_heights();                  // of all rows; called after the last band
    void of_draw_borders(const Span &rows); // around all cells of these sheet rows, except above repeated values

private:
    struct Shown { // what an object or a cell shows for a row of the store
        const PlacedItem *object = nullptr;
        int row = 0;
        Value value = {};
        bool repeats = false; // true: the value is that of the row above, and left out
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
    const std::vector<double> &columns; // their edges, from of_build_columns()
    std::vector<double> heights;        // by sheet row, in pixels
    std::vector<n_xls_range> repeated;
};
