#pragma once
#include "xls/n_cst_hash.h"
#include "xls/n_xls_data.h"
#include "xls/n_xls_format.h"

/**
 * The formats of a workbook. Cells keep theirs by number while a report is written, and change them often; only those
 * that a record refers to in the end get a place in the file.
 */
class n_xls_formats
{
public:
    n_xls_formats();

    int keep(const n_xls_format &format); // 0 is the format of an empty cell
    const n_xls_format &operator[](int kept) const { return *formats.of_get_keys()[size_t(kept)]; }
    int of_register_format(int kept); // the index by which the file's records refer to it

    void of_write_fonts(n_xls_data &globals) const;
    void of_write_formats(n_xls_data &globals) const;
    void of_write_xfs(n_xls_data &globals) const;

private:
    int fontIndex(const n_xls_format &format);
    int numFormatIndex(const n_xls_format &format);

    // Each with its number
    HashTable<n_xls_format, int> formats;
    n_cst_hash_blob<int> fonts;
    n_cst_unicode_hash_long num_formats; // that readers don't know by themselves

    std::vector<int> xf_indexes; // of each format, 0 until it has one
    std::vector<std::string> xfs;
};
