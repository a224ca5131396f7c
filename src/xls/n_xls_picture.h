#pragma once
#include "xls/n_xls_data.h"
#include <optional>
#include <vector>

/** A bitmap on a sheet. It reaches from a point in one cell to a point in another; rows and columns count from 0. */
struct n_xls_picture {
    struct Corner {
        int column, columnPart; // columnPart in 1/1024 of the column's width
        int row, rowPart;       // rowPart in 1/256 of the row's height
    };
    int number; // of the bitmap in the workbook, from 1
    Corner topLeft, bottomRight;
};

/** A bitmap without its file header, and its size in pixels. */
struct n_xls_bitmap {
    std::string content;
    int width, height;
};
/** Reads a 24-bit BMP file. Returns nothing if it is empty, or, after a message, if it can't be used. */
std::optional<n_xls_bitmap> of_read_bitmap(const QString &path);

/** Writes all bitmaps of the workbook. perSheet has the number of pictures on each sheet. */
void of_write_bitmaps(n_xls_data &globals, const std::vector<std::string> &bitmaps, const std::vector<int> &perSheet);
/** Writes the pictures of one sheet. Sheets count from 1. */
void of_write_pictures(n_xls_data &body, int sheet, const std::vector<n_xls_picture> &pictures);
