#pragma once
#include "xls/n_cst_sst.h"
#include "xls/n_xls_formats.h"
#include "xls/n_xls_worksheet.h"
#include <QSaveFile>
#include <array>
#include <memory>

/**
 * A workbook for spreadsheet programs, in their older binary format (.xls, BIFF8). Everything stays in memory until
 * of_close() writes the file. An existing file is replaced only when the new one is complete.
 */
class n_xls_workbook
{
public:
    n_xls_workbook();

    /** Returns false, after a message, if the file can't be written. */
    bool of_open_file(const QString &path);
    n_xls_worksheet *of_add_worksheet() { return of_add_named_worksheet({}); } // named "Sheet1", …
    /** Returns null, after a message, if the name is bad. */
    n_xls_worksheet *of_add_named_worksheet(const QString &name);
    bool of_close();           // writes the file; returns false if that failed
    QString errorText() const; // why of_close() failed

    int of_set_custom_color(int index, int red, int green, int blue); // returns index (8 to 63), or -1 if out of range
    const std::array<int, 56> &colors() const { return palette; }     // red + 256 green + 65536 blue, for index 8 to 63

private:
    friend n_xls_cell;
    friend n_xls_worksheet;
    bool of_store_workbook();
    void of_write_names(n_xls_data &globals) const;

    QSaveFile storage;
    bool file_closed = true;    // false from the first successful of_open_file() on: a workbook has one file
    std::optional<bool> stored; // whether writing the file succeeded; empty before of_close()
    std::vector<std::unique_ptr<n_xls_worksheet>> sheets;
    int active_sheet = 0, first_sheet = 0; // count from 1; 0: none was chosen
    n_xls_formats formats;
    n_cst_sst sst;
    std::array<int, 56> palette;
    std::vector<std::string> bitmaps;
};
