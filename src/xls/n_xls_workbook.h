#pragma once
#include "xls/n_cst_sst.h"
#include "xls/n_xls_formats.h"
#include "xls/n_xls_worksheet.h"
#include <QSaveFile>
#include <array>
#include <memory>

/**
 * A workbook for spreadsheet programs, in their older binary format (.xls). Everything stays in memory until
 * of_close(); a file that exists is replaced when the new one is complete, and not touched before.
 */
class n_xls_workbook
{
public:
    n_xls_workbook();

    bool of_open_file(const QString &path); // false: it can't be written, and the operator knows
    n_xls_worksheet *of_add_worksheet() { return of_add_named_worksheet({}); } // "Sheet1", …
    n_xls_worksheet *of_add_named_worksheet(const QString &name); // null: the name won't do, and the operator knows
    bool of_close();                                              // false: there is no file
    QString errorText() const;                                    // why not

    int of_set_custom_color(int index, int red, int green, int blue); // the index, 8 to 63; -1: out of range
    const std::array<int, 56> &colors() const { return palette; }     // red + 256 green + 65536 blue, from index 8 on

private:
    friend n_xls_cell;
    friend n_xls_worksheet;
    bool of_store_workbook();
    void of_write_names(n_xls_data &globals) const;

    QSaveFile storage;
    bool file_closed = true;    // until one was opened; a workbook is written to one file only
    std::optional<bool> stored; // whether that succeeded
    std::vector<std::unique_ptr<n_xls_worksheet>> sheets;
    int active_sheet = 0, first_sheet = 0; // from 1; 0: nobody has chosen
    n_xls_formats formats;
    n_cst_sst sst;
    std::array<int, 56> palette;
    std::vector<std::string> bitmaps;
};
