#pragma once
#include "xls/n_xls_data.h"
#include <optional>
#include <vector>

/** A bitmap on a sheet, from a place in one cell to a place in another. */
struct n_xls_picture {
    struct Corner {
        int column, columnPart; // in 1024 parts of the column
        int row, rowPart;       // in 256 parts of the row
    };
    int number; // of the bitmap in the workbook, from 1
    Corner topLeft, bottomRight;
};

/** A bitmap without its file header, and its size in pixels. */
struct n_xls_bitmap {
    std::string content;
    int width, height;
};
std::optional<n_xls_bitmap> of_read_bitmap(const QString &path); // nothing: it won't do, and the operator knows

void of_write_bitmaps(n_xls_data &globals, const std::vector<std::string> &bitmaps, const std::vector<int> &perSheet);
void of_write_pictures(n_xls_data &body, int sheet, const std::vector<n_xls_picture> &pictures);
