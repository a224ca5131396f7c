#pragma once
#include "runtime/value.h"
#include "xls/n_xls_format.h"

class n_xls_worksheet;

/** Gives access to one cell of a sheet. Copies refer to the same cell; they are valid as long as the sheet exists. */
class n_xls_cell
{
public:
    enum Kind : quint8 { Blank, Text, Number, Moment, Removed };
    struct Content {            // 16 bytes, since a sheet may have millions of cells
        double value = 0;       // of a Text: its number in the workbook's sst; of a Moment: days since 1899-12-30
        int format = 0;         // its number in the workbook's formats
        quint16 moreRows = 0;   // rows below the cell that it also covers: see setSpan()
        quint8 moreColumns = 0; // columns to the right that it also covers
        Kind kind = Blank;
    };

    n_xls_cell(n_xls_worksheet &sheet, int row, int column) : cell_sheet(&sheet), cell_row(row), cell_col(column) {}

    Value value() const;
    void setValue(const Value &value);
    const n_xls_format &format() const;
    void setFormat(const n_xls_format &format);
    /** When the file is written, the blank cells up to lastRow and lastColumn get this cell's format. */
    void setSpan(int lastRow, int lastColumn);

private:
    friend n_xls_worksheet;
    Content &content() const;

    n_xls_worksheet *cell_sheet;
    int cell_row, cell_col; // from 1
};
