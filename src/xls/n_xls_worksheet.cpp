#include "xls/n_xls_worksheet.h"
#include "runtime/messages.h"
#include "xls/n_cst_unicode.h"
#include "xls/n_xls_workbook.h"
#include "xls/uf_bit.h"
#include <cmath>

using namespace Qt::StringLiterals;

static bool refuse(const QString &text)
{
    inform(u"Error"_s, text, QMessageBox::Critical);
    return false;
}

static constexpr auto tooManyRows = "报表的行数不能大于65536行,生成文件失败!";
static constexpr auto tooManyColumns = "报表的列数不能大于256列,生成文件失败!";

n_xls_worksheet::n_xls_worksheet(n_xls_workbook &workbook, const QString &name, int index)
    : workbook(workbook), sheet_name(name), sheet_index(index)
{
}

n_xls_cell n_xls_worksheet::of_get_cell(int row, int column)
{
    if (row < 1 || column < 1)
        throw std::out_of_range("cells are counted from 1");
    if (row > max_rows)
        throw SheetFull(tooManyRows);
    if (column > max_cols)
        throw SheetFull(tooManyColumns);
    if (rows.size() < size_t(row))
        rows.resize(size_t(row));
    auto &cells = rows[size_t(row - 1)];
    if (cells.size() < size_t(column)) {
        widest = std::max(widest, size_t(column));
        cells.reserve(widest); // as most rows are equally long
        cells.resize(size_t(column));
    }
    if (auto &cell = cells[size_t(column - 1)]; cell.kind == n_xls_cell::Removed)
        cell.kind = n_xls_cell::Blank;
    return {*this, row, column};
}

std::optional<n_xls_cell> n_xls_worksheet::of_find_cell(int row, int column)
{
    if (row < 1 || column < 1 || size_t(row) > rows.size())
        return {};
    const auto &cells = rows[size_t(row - 1)];
    if (size_t(column) > cells.size() || cells[size_t(column - 1)].kind == n_xls_cell::Removed)
        return {};
    return n_xls_cell(*this, row, column);
}

void n_xls_worksheet::of_remove_cell(int row, int column)
{
    if (const auto cell = of_find_cell(row, column))
        cell->content().kind = n_xls_cell::Removed;
}

void n_xls_worksheet::of_change_look(const n_xls_range &range, const std::function<void(n_xls_format &)> &change)
{
    std::map<int, int> changed; // the number of the new format, by that of the old one
    for (int row = range.first_row; row <= range.last_row; ++row)
        for (int column = range.first_col; column <= range.last_col; ++column) {
            int &format = of_get_cell(row, column).content().format;
            const auto [known, isNew] = changed.try_emplace(format);
            if (isNew) {
                n_xls_format look = workbook.formats[format];
                change(look);
                known->second = workbook.formats.keep(look);
            }
            format = known->second;
        }
}

void n_xls_worksheet::of_merge_cells(int firstRow, int firstColumn, int lastRow, int lastColumn)
{
    merge_store.push_back({firstRow, firstColumn, lastRow, lastColumn});
}

/**
 * Measures a length from the beginning of a row or column (cell). Returns the row or column in which the length ends,
 * and in which of its equal parts, from 0.
 */
template <class SizeOf> static std::pair<int, int> endOf(double length, int cell, int parts, SizeOf sizeOf)
{
    for (; length >= sizeOf(cell); ++cell)
        length -= sizeOf(cell);
    return {cell, int(length * parts / sizeOf(cell))};
}

n_xls_picture::Corner n_xls_worksheet::of_position_image(int row, int column, double x, double y) const
{
    constexpr double usualWidth = 8, usualHeight = 12.75, pixelsPerCharacter = 7, pixelsPerPoint = 96 / 72.0;
    const auto sizeIn = [](const std::map<int, n_xls_settings> &settings, int index, double usual) {
        const auto known = settings.find(index);
        return std::max(known != settings.end() ? known->second.size.value_or(usual) : usual, 0.01);
    };
    const auto [endColumn, columnPart] = endOf(x, column, 1024, [&](int index) {
        return of_width_to_units(sizeIn(column_settings, index, usualWidth)) / 256.0 * pixelsPerCharacter;
    });
    const auto [endRow, rowPart] =
        endOf(y, row, 256, [&](int index) { return sizeIn(row_settings, index, usualHeight) * pixelsPerPoint; });
    return {endColumn, columnPart, endRow, rowPart};
}

bool n_xls_worksheet::of_insert_bitmap(int row, int column, const QString &path, int x, int y, double xScale,
                                       double yScale)
{
    const auto bitmap = of_read_bitmap(path);
    if (!bitmap)
        return false;
    workbook.bitmaps.push_back(bitmap->content);
    pictures.push_back({int(workbook.bitmaps.size()), of_position_image(row, column, x, y),
                        of_position_image(row, column, x + bitmap->width * xScale, y + bitmap->height * yScale)});
    return true;
}

/** Changes those settings of a row or column that are given. */
void n_xls_worksheet::learn(n_xls_settings &known, std::optional<double> size, const n_xls_format *format,
                            std::optional<bool> hidden)
{
    if (size)
        known.size = size;
    if (format)
        known.format = workbook.formats.keep(*format);
    if (hidden)
        known.hidden = hidden;
}

void n_xls_worksheet::of_set_column(int first, int last, std::optional<double> characters, const n_xls_format *format,
                                    std::optional<bool> hidden)
{
    for (int column = first; column <= std::min(last, max_cols - 1); ++column)
        learn(column_settings[column], characters, format, hidden);
}

/** Returns a column's width, cut to whole characters, or nothing if it was never set. */
std::optional<double> n_xls_worksheet::wholeWidth(int column) const
{
    const auto known = column_settings.find(column);
    return known != column_settings.end() && known->second.size ? std::optional(std::trunc(*known->second.size))
                                                                : std::nullopt;
}

void n_xls_worksheet::of_set_column_format(int column, const n_xls_format &format)
{
    of_set_column(column, column, wholeWidth(column), &format, {});
}

void n_xls_worksheet::of_set_column_hidden(int column, bool hidden)
{
    of_set_column(column, column, wholeWidth(column), {}, hidden);
}

void n_xls_worksheet::of_set_row(int row, std::optional<double> points, const n_xls_format *format,
                                 std::optional<bool> hidden)
{
    if (row >= max_rows)
        throw SheetFull(tooManyRows);
    learn(row_settings[row], points, format, hidden);
}

int n_xls_worksheet::of_height_to_twips(double points) { return int(std::lround(points * 4)) * 5; }

int n_xls_worksheet::of_width_to_units(double characters)
{
    return int(characters >= 1 ? (characters + 0.72) * 256 : characters * 256 * 1.8);
}

void n_xls_worksheet::of_activate()
{
    of_select();
    workbook.active_sheet = sheet_index;
}

void n_xls_worksheet::of_set_first_sheet() { workbook.first_sheet = sheet_index; }

void n_xls_worksheet::of_freeze_panes(int rows, int columns, std::optional<int> topRow, std::optional<int> leftColumn)
{
    panes = {double(rows), double(columns), topRow, leftColumn};
    frozen = true;
}

void n_xls_worksheet::of_split_panes(double rows, double columns, std::optional<int> topRow,
                                     std::optional<int> leftColumn)
{
    panes = {rows, columns, topRow, leftColumn};
    frozen = false;
}

void n_xls_worksheet::of_set_selection(int firstRow, int firstColumn, int lastRow, int lastColumn)
{
    selection = {firstRow, firstColumn, lastRow, lastColumn};
}

bool n_xls_worksheet::of_set_zoom(int percent)
{
    if (percent < 10 || percent > 400)
        return refuse(u"Zoom factor outside range: 10-400"_s);
    zoom = percent;
    return true;
}

void n_xls_worksheet::of_set_gridlines(int option)
{
    print_gridlines = option == 0;
    screen_gridlines = option == 0 || option == 1;
}

bool n_xls_worksheet::of_set_print_scale(int percent)
{
    if (percent < 10 || percent > 400)
        return refuse(u"Print scale scale outside range: 10-400"_s);
    fit_to_page = false;
    print_scale = percent;
    return true;
}

void n_xls_worksheet::of_fit_to_pages(int width, int height)
{
    fit_to_page = true;
    fit_width = width;
    fit_height = height;
}

static bool fitsPage(const QString &text, const QString &name)
{
    return text.size() < 255 || refuse(name + u" string must be less than 255 characters"_s);
}

bool n_xls_worksheet::of_set_header(const QString &text, double inches)
{
    if (!fitsPage(text, u"Header"_s))
        return false;
    header_text = text;
    header_margin = inches;
    return true;
}

bool n_xls_worksheet::of_set_footer(const QString &text, double inches)
{
    if (!fitsPage(text, u"Footer"_s))
        return false;
    footer_text = text;
    footer_margin = inches;
    return true;
}

int n_xls_worksheet::of_password_hash(const QString &password)
{
    const QByteArray bytes = of_from_unicode(password);
    if (bytes.isEmpty())
        return 0;
    quint32 hash = 0;
    for (auto byte = bytes.crbegin(); byte != bytes.crend(); ++byte) {
        hash = uf_bitxor(hash, quint8(*byte));
        hash = uf_bitor(uf_bitand(uf_bitshl(hash, 1), 0x7FFF), uf_bitshr(hash, 14)); // rotates 15 bits by one
    }
    return int(uf_bitxor(uf_bitxor(hash, quint32(bytes.size())), 0xCE4B));
}
