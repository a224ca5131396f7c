#pragma once
#include "xls/n_cst_hash.h"
#include "xls/n_xls_data.h"
#include "xls/n_xls_format.h"

/**
 * The formats of a workbook. Each format has a number, by which cells refer to it while a report is built. Cells change
 * their formats often, so the file contains only those that are still in use when its records are written, and the two
 * that the constructor adds.
 */
class n_xls_formats
{
public:
    n_xls_formats();

    int keep(const n_xls_format &format); // returns the format's number; 0 is the format of an empty cell
    const n_xls_format &operator[](int kept) const { return *formats.of_get_keys()[size_t(kept)]; }
    int of_register_format(int kept); // puts the format into the file and returns its index there

    void of_write_fonts(n_xls_data &globals) const;
    void of_write_formats(n_xls_data &globals) const;
    void of_write_xfs(n_xls_data &globals) const;

private:
    int fontIndex(const n_xls_format &format);
    int numFormatIndex(const n_xls_format &format);

    // These tables number their keys from 0.
    HashTable<n_xls_format, int> formats;
    n_cst_hash_blob<int> fonts;
    n_cst_unicode_hash_long num_formats; // number formats that spreadsheet programs don't have built in

    std::vector<int> xf_indexes; // by format number: its index in the file, 0 until it has one
    std::vector<std::string> xfs;
};
