#pragma once
#include "xls/n_associated_ulong_srv.h"
#include "xls/n_xls_cell.h"
#include "xls/n_xls_picture.h"
#include <functional>
#include <map>

class n_xls_workbook;

/** Thrown when a report needs more rows or columns than a sheet has. what() is a message for the operator. */
class SheetFull : public std::length_error
{
public:
    using length_error::length_error;
};

struct n_xls_range {
    int first_row, first_col, last_row, last_col;
};

struct n_xls_panes {
    double row_split, col_split;          // rows and columns if frozen; otherwise, points and characters
    std::optional<int> top_row, left_col; // the first row of the lower panes, the first column of the right ones
};

/** The settings of a row or column. Those that were never set are empty. */
struct n_xls_settings {
    std::optional<double> size; // the height in points, or the width in characters
    std::optional<int> format;  // its number in the workbook's formats
    std::optional<bool> hidden;
    bool operator==(const n_xls_settings &) const = default;
};

/**
 * One sheet of a workbook. Rows and columns count from 1 in the functions for cells and merged ranges, and from 0 in
 * all others. Setters that return false have refused the value, after a message to the operator.
 */
class n_xls_worksheet
{
public:
    static constexpr int max_rows = 65536, max_cols = 256;

    n_xls_worksheet(n_xls_workbook &workbook, const QString &name, int index);
    const QString &of_get_name() const { return sheet_name; }

    n_xls_cell of_get_cell(int row, int column); // adds it if necessary; throws SheetFull beyond max_rows or max_cols
    std::optional<n_xls_cell> of_find_cell(int row, int column);
    void of_remove_cell(int row, int column);
    /** Changes the format of each cell in the range. Calls change() only once for each different format. */
    void of_change_look(const n_xls_range &range, const std::function<void(n_xls_format &)> &change);
    /**
     * The merged cells show the value and format of the first one, but the right and bottom borders of the last one if
     * that exists. A range that overlaps an earlier one isn't merged.
     */
    void of_merge_cells(int firstRow, int firstColumn, int lastRow, int lastColumn);

    /** Puts a bitmap file on the sheet, x and y pixels from the top left of a cell. Row and column count from 0. */
    bool of_insert_bitmap(int row, int column, const QString &path, int x = 0, int y = 0, double xScale = 1,
                          double yScale = 1);

    // Settings that are not given (empty or null) stay as they were, but of_set_column_format() and
    // of_set_column_hidden() cut the column's width to whole characters.
    void of_set_column(int first, int last, std::optional<double> characters, const n_xls_format *format,
                       std::optional<bool> hidden);
    void of_set_column_width(int column, double characters) { of_set_column(column, column, characters, {}, {}); }
    void of_set_column_format(int column, const n_xls_format &format);
    void of_set_column_hidden(int column, bool hidden);
    void of_set_row(int row, std::optional<double> points, const n_xls_format *format, std::optional<bool> hidden);
    void of_set_row_height(int row, double points) { of_set_row(row, points, {}, {}); }
    void of_set_row_format(int row, const n_xls_format &format) { of_set_row(row, {}, &format, {}); }
    void of_set_row_hidden(int row, bool hidden) { of_set_row(row, {}, {}, hidden); }
    static int of_height_to_twips(double points);
    static int of_width_to_units(double characters); // in 1/256 of a character, as the file stores widths

    void of_select() { selected = true; }
    void of_activate();        // makes this the sheet that is shown when the file is opened
    void of_set_first_sheet(); // makes its tab the leftmost visible one
    void of_freeze_panes(int rows, int columns, std::optional<int> topRow = {}, std::optional<int> leftColumn = {});
    /** Here, rows is the height of the upper panes in points, and columns the width of the left ones in characters. */
    void of_split_panes(double rows, double columns, std::optional<int> topRow = {},
                        std::optional<int> leftColumn = {});
    void of_set_selection(int firstRow, int firstColumn, int lastRow, int lastColumn);
    void of_set_selection(int row, int column) { of_set_selection(row, column, row, column); }
    bool of_set_zoom(int percent);
    void of_set_gridlines(int option); // 0: shown and printed, 1: shown only, 2: neither

    void of_set_paper(int size = 0) { paper_size = size; } // 0: the printer's default, 9: A4
    void of_set_orientation(int portrait) { orientation = portrait; }
    void of_set_landscape() { orientation = 0; }
    bool of_set_print_scale(int percent);
    void of_fit_to_pages(int width, int height); // 0: as many pages as necessary
    void of_set_hcenter(bool center = true) { center_horizontally = center; }
    void of_set_vcenter(bool center = true) { center_vertically = center; }
    void of_set_print_headers(bool print) { print_headers = print; }
    bool of_set_header(const QString &text, double inches = 0.5);
    bool of_set_footer(const QString &text, double inches = 0.5);
    void of_set_margin_left(double inches) { margin_left = inches; }
    void of_set_margin_right(double inches) { margin_right = inches; }
    void of_set_margin_top(double inches) { margin_top = inches; }
    void of_set_margin_bottom(double inches) { margin_bottom = inches; }
    void of_set_margins_lr(double inches) { margin_left = margin_right = inches; }
    void of_set_margins_tb(double inches) { margin_top = margin_bottom = inches; }
    void of_set_margins(double inches) { of_set_margins_lr(inches), of_set_margins_tb(inches); }
    void of_add_page_break(int row) { hbreaks.of_add_value(quint32(row)); } // the row begins a page
    void of_add_vpage_break(int column) { vbreaks.of_add_value(quint32(column)); }
    void of_set_print_area(int firstRow, int firstColumn, int lastRow, int lastColumn)
    {
        print_area = {firstRow, firstColumn, lastRow, lastColumn};
    }
    void of_repeat_rows(int first, int last) { title_rows = {first, 0, last, max_cols - 1}; } // on every page
    void of_repeat_columns(int first, int last) { title_cols = {0, first, max_rows - 1, last}; }

    void of_protect(const QString &password) { this->password = password; }
    static int of_password_hash(const QString &password);

    void of_close_sheet(); // builds the sheet's records; called once, when the workbook is written

private:
    friend n_xls_cell;
    friend n_xls_workbook;
    std::optional<double> wholeWidth(int column) const;
    void learn(n_xls_settings &known, std::optional<double> size, const n_xls_format *format,
               std::optional<bool> hidden);
    n_xls_picture::Corner of_position_image(int row, int column, double x, double y) const;
    void settleSpans();
    void cover(const n_xls_range &range, bool hidesValues);
    void of_write_colinfo();
    void of_write_breaks(Record kind, n_associated_ulong_srv breaks, int lastAcross);
    void of_write_dimensions();
    void of_write_rows();
    void of_write_cells();
    void of_write_panes();

    n_xls_workbook &workbook;
    QString sheet_name;
    int sheet_index; // from 1
    n_xls_data head_buffer, body_buffer;

    std::vector<std::vector<n_xls_cell::Content>> rows;
    size_t widest = 0; // the number of cells in the longest row
    std::vector<n_xls_range> merge_store;
    std::vector<n_xls_picture> pictures;
    std::map<int, n_xls_settings> column_settings, row_settings;

    bool selected = false, frozen = false, screen_gridlines = true;
    int zoom = 100;
    std::optional<n_xls_panes> panes;
    int active_pane = 3; // 0: lower right, 1: upper right, 2: lower left, 3: upper left, or the only one
    n_xls_range selection{};

    int paper_size = 9, orientation = 1, print_scale = 100;
    bool fit_to_page = false;
    int fit_width = 1, fit_height = 1;
    bool center_horizontally = false, center_vertically = false, print_gridlines = false, print_headers = false;
    QString header_text, footer_text;
    double header_margin = 0.5, footer_margin = 0.5; // inches, as all margins
    double margin_left = 0.75, margin_right = 0.75, margin_top = 1, margin_bottom = 1;
    n_associated_ulong_srv hbreaks, vbreaks;
    std::optional<n_xls_range> print_area, title_rows, title_cols;

    std::optional<QString> password; // set if the sheet is protected
};
