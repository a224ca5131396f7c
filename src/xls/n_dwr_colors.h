#pragma once
#include "xls/n_associated_ulong_srv.h"

class n_xls_workbook;

/**
 * Finds the colours of a report in the palette of a workbook, and adds those that are missing. A colour is
 * red + 256 green + 65536 blue.
 */
class n_dwr_colors
{
public:
    explicit n_dwr_colors(n_xls_workbook &workbook) : workbook(workbook) {}

    /** Converts a system colour, such as the background of windows, to that of a light desktop. Keeps other colours. */
    static int of_to_rgb(int color);
    int of_get_color_index(int rgb); // if the palette is full, returns the index of the most similar colour

private:
    n_xls_workbook &workbook;
    n_associated_ulong_srv customColors;
};
