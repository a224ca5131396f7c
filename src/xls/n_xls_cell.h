#pragma once
#include "runtime/value.h"
#include "xls/n_xls_format.h"

class n_xls_worksheet;

/** A place on a sheet and what stands there. Copy it freely; it is valid as long as its sheet. */
class n_xls_cell
{
public:
    enum Kind : quint8 { Blank, Text, Number, Moment, Removed };
    struct Content {      // 16 bytes: sheets hold millions
        double value = 0; // a text's number among the workbook's texts; a moment's days since 1899-12-30
        int format = 0;   // its number among the workbook's formats
        quint16 moreRows = 0;
        quint8 moreColumns = 0; // that the cell reaches beyond its own place
        Kind kind = Blank;
    };

    n_xls_cell(n_xls_worksheet &sheet, int row, int column) : cell_sheet(&sheet), cell_row(row), cell_col(column) {}

    Value value() const;
    void setValue(const Value &value);
    const n_xls_format &format() const;
    void setFormat(const n_xls_format &format);
    void setSpan(int lastRow, int lastColumn); // the cell reaches that far, merged or not

private:
    friend n_xls_worksheet;
    Content &content() const;

    n_xls_worksheet *cell_sheet;
    int cell_row, cell_col; // from 1
};
