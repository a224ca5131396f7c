#pragma once
#include "xls/n_xls_workbook.h"
#include <stdexcept>

/** Writes a workbook with the workbook writer alone. Its columns hold texts and numbers by turns. */
inline void writeCells(const QString &path, int rows, int columns, const auto &valueAt)
{
    n_xls_workbook workbook;
    workbook.of_open_file(path);
    n_xls_worksheet &sheet = *workbook.of_add_worksheet();
    n_xls_format text, number;
    text.of_set_border(1);
    number.of_set_border(1);
    number.of_set_num_format(QStringLiteral("#,##0.00"));
    for (int row = 0; row < rows; ++row) {
        sheet.of_set_row_height(row, 15);
        for (int column = 0; column < columns; ++column) {
            n_xls_cell cell = sheet.of_get_cell(row + 1, column + 1);
            cell.setValue(valueAt(row, column));
            cell.setFormat(column % 2 ? number : text);
        }
    }
    if (!workbook.of_close())
        throw std::runtime_error("not written");
}
