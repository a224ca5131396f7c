#include "xls/n_xls_workbook.h"
#include <bitset>
#include <ranges>

using enum Record;

void n_xls_worksheet::of_close_sheet()
{
    settleSpans();
    n_xls_data &head = head_buffer, &body = body_buffer;

    head.of_write_bof(0x0010);
    // Some programs skip the record after Bof, so one that they can do without comes first.
    head.of_append(GridSet, !print_gridlines);
    head.of_append(PrintHeaders, print_headers);
    head.of_append(PrintGridlines, print_gridlines);
    head.of_append(WsBool, fit_to_page ? 0x05C1 : 0x04C1);
    of_write_breaks(HorizontalPageBreaks, hbreaks, max_cols - 1);
    of_write_breaks(VerticalPageBreaks, vbreaks, max_rows - 1);
    head.of_append(Header, header_text.size(), byte(1), header_text);
    head.of_append(Footer, footer_text.size(), byte(1), footer_text);
    head.of_append(HCenter, center_horizontally);
    head.of_append(VCenter, center_vertically);
    head.of_append(LeftMargin, margin_left);
    head.of_append(RightMargin, margin_right);
    head.of_append(TopMargin, margin_top);
    head.of_append(BottomMargin, margin_bottom);
    constexpr int firstPage = 1, dotsPerInch = 600, copies = 1;
    head.of_append(Setup, paper_size, print_scale, firstPage, fit_width, fit_height, orientation * 2, dotsPerInch,
                   dotsPerInch, header_margin, footer_margin, copies);
    if (password) {
        head.of_append(Protect, true);
        head.of_append(Password, of_password_hash(*password));
    }
    of_write_colinfo();
    of_write_dimensions();

    of_write_rows();
    of_write_cells();
    if (!pictures.empty())
        of_write_pictures(body, sheet_index, pictures);
    const int options = 0x04B4 + screen_gridlines * 0x0002 + frozen * 0x0008 + selected * 0x0200;
    body.of_append(Window2, options, 0, 0, n_xls_format::systemForeground, 0, 0, 0, quint32(0));
    if (zoom != 100)
        body.of_append(Scl, zoom, 100);
    if (panes)
        of_write_panes();
    const auto [top, bottom] = std::minmax(selection.first_row, selection.last_row);
    const auto [left, right] = std::minmax(selection.first_col, selection.last_col);
    body.of_append(Selection, byte(active_pane), selection.first_row, selection.first_col, 0, 1, top, bottom,
                   byte(left), byte(right));
    for (const n_xls_range &merged : merge_store)
        body.of_append(MergedCells, 1, merged.first_row - 1, merged.last_row - 1, merged.first_col - 1,
                       merged.last_col - 1);
    body.of_append(Eof);
}

/** Writes the settings of columns, from the last to the first. Neighbours with equal settings share a record. */
void n_xls_worksheet::of_write_colinfo()
{
    constexpr int usualWidth = 8, widest = 65280;
    if (!column_settings.empty())
        head_buffer.of_append(DefColWidth, usualWidth);
    for (auto column = column_settings.rbegin(); column != column_settings.rend();) {
        const auto &[last, settings] = *column;
        int first = last;
        while (++column != column_settings.rend() && column->first == first - 1 && column->second == settings)
            --first;
        head_buffer.of_append(
            ColInfo, first, last, std::min(of_width_to_units(settings.size.value_or(usualWidth)), widest),
            workbook.formats.of_register_format(settings.format.value_or(0)), settings.hidden.value_or(false), byte(0));
    }
}

void n_xls_worksheet::of_write_breaks(Record kind, n_associated_ulong_srv breaks, int lastAcross)
{
    constexpr int most = 1026; // breaks that spreadsheet programs accept
    breaks.of_sort_values();
    const int first = breaks.of_find_next_value(1); // row or column 0 begins a page anyway
    if (first == 0)
        return;
    const int end = std::min(first + most, breaks.of_count() + 1);
    head_buffer.begin(kind);
    head_buffer.add(end - first);
    for (int position = first; position < end; ++position)
        head_buffer.add(packed(int(*breaks.of_get_value(position)), 0, lastAcross));
    head_buffer.end();
}

void n_xls_worksheet::of_write_dimensions()
{
    const auto first = std::ranges::find_if(rows, [](const auto &cells) { return !cells.empty(); });
    if (first == rows.end())
        head_buffer.of_append(Dimensions, quint32(0), quint32(0), 0, max_cols, 0);
    else
        head_buffer.of_append(Dimensions, quint32(first - rows.begin()), quint32(rows.size()), 0, widest, 0);
}

/** Drops merged ranges that would damage the file, then formats the cells that merged ranges and spans cover. */
void n_xls_worksheet::settleSpans()
{
    // Spreadsheet programs report a damaged file if merged ranges overlap, are single cells or have reversed corners.
    std::vector<std::bitset<max_cols>> taken;
    std::erase_if(merge_store, [&taken](n_xls_range &range) {
        range.last_row = std::min(range.last_row, max_rows);
        range.last_col = std::min(range.last_col, max_cols);
        const int width = range.last_col - range.first_col + 1, height = range.last_row - range.first_row + 1;
        if (range.first_row < 1 || range.first_col < 1 || width < 1 || height < 1 || width * height == 1)
            return true;
        auto columns = ~std::bitset<max_cols>() >> size_t(max_cols - width) << size_t(range.first_col - 1);
        taken.resize(std::max(taken.size(), size_t(range.last_row)));
        const auto place = std::ranges::subrange(taken.begin() + range.first_row - 1, taken.begin() + range.last_row);
        if (std::ranges::any_of(place, [&](const auto &row) { return (row & columns).any(); }))
            return true;
        for (auto &row : place)
            row |= columns;
        return false;
    });

    for (const n_xls_range &range : merge_store)
        cover(range, true);
    for (int row = 1; row <= int(rows.size()); ++row)
        for (int column = 1; column <= int(rows[size_t(row - 1)].size()); ++column)
            if (const auto &cell = rows[size_t(row - 1)][size_t(column - 1)]; cell.moreRows || cell.moreColumns)
                cover({row, column, row + cell.moreRows, column + cell.moreColumns}, false);
}

/**
 * Gives a range the format of its first cell, but the right and bottom borders of its last one. The other cells lose
 * their values if hidesValues is true; otherwise, those with a value keep it and their own format.
 */
void n_xls_worksheet::cover(const n_xls_range &range, bool hidesValues)
{
    n_xls_cell first = of_get_cell(range.first_row, range.first_col);
    if (const auto last = of_find_cell(range.last_row, range.last_col)) {
        n_xls_format format = first.format();
        format.border_right = last->format().border_right;
        format.border_right_color = last->format().border_right_color;
        format.border_bottom = last->format().border_bottom;
        format.border_bottom_color = last->format().border_bottom_color;
        first.setFormat(format);
    }
    const int look = first.content().format;
    for (int row = range.first_row; row <= range.last_row; ++row)
        for (int column = range.first_col; column <= range.last_col; ++column) {
            n_xls_cell::Content &cell = of_get_cell(row, column).content();
            const bool isFirst = row == range.first_row && column == range.first_col;
            if (!isFirst && (hidesValues || cell.kind == n_xls_cell::Blank))
                cell = {.format = look};
        }
}

void n_xls_worksheet::of_write_rows()
{
    constexpr int usualHeight = 255, highest = 8190;
    for (const auto &[row, settings] : row_settings) {
        const int height = settings.size ? of_height_to_twips(*settings.size) : usualHeight;
        const int options = 0x0140 + settings.format.has_value() * 0x80 + settings.hidden.value_or(false) * 0x20;
        body_buffer.of_append(Row, row, 0, 0, std::clamp(height, 0, highest), 0, 0, options,
                              workbook.formats.of_register_format(settings.format.value_or(0)));
    }
}

void n_xls_worksheet::of_write_cells()
{
    n_xls_data &body = body_buffer;
    for (size_t row = 0; row < rows.size(); ++row)
        for (size_t column = 0; column < rows[row].size(); ++column) {
            const n_xls_cell::Content &cell = rows[row][column];
            if (cell.kind == n_xls_cell::Removed)
                continue;
            const int xf = workbook.formats.of_register_format(cell.format);
            if (cell.kind == n_xls_cell::Blank)
                body.of_append(Blank, row, column, xf);
            else if (cell.kind == n_xls_cell::Text)
                body.of_append(LabelSst, row, column, xf, quint32(workbook.sst.refer(int(cell.value))));
            else
                body.of_append(Number, row, column, xf, cell.value);
        }
}

void n_xls_worksheet::of_write_panes()
{
    const auto &[rows, columns, topRow, leftColumn] = *panes;
    const int x = int(frozen ? columns : 113.879 * columns + 390); // in cells if frozen, else in twentieths of a point
    const int y = int(frozen ? rows : 20 * rows + 255);
    active_pane = (x ? 0 : 2) + (y ? 0 : 1);
    body_buffer.of_append(Pane, x, y, topRow.value_or(frozen ? y : 0), leftColumn.value_or(frozen ? x : 0),
                          active_pane);
}
