#pragma once
#include "datawindow/printing.h"
#include "xls/report_layout.h"

class DataWindow;
class n_xls_workbook;

/**
 * Writes what a DataWindow shows into a workbook that looks like it. One object serves one export; it tells the
 * operator everything itself, and leaves an older file alone until the new one is complete.
 */
class n_cst_vu2duvur
{
public:
    int of_export_datawindow(DataWindow &report, const QString &path); // 1, or -1 when there is no new file

    void of_set_options(bool thinBorders, const QString &startObject, const QString &endObject);
    void of_set_thin_borders(bool thinBorders) { options.thin_borders = thinBorders; }
    void of_set_title_option(bool stretch, const QString &firstObject);
    void of_set_header_option(int option) { options.header_option = option; }
    void of_set_group_newpage(bool repeat) { options.repeat_group_bands = repeat; }
    void of_set_line_columns(bool lineColumns) { options.line_columns = lineColumns; }
    void of_set_skip_line_tag(const QString &tag) { options.skip_line_tag = tag.trimmed(); }
    void of_set_tolerance(int vertical, int horizontal);                   // in units; below 1: as it was
    void of_set_tip_window(const QString &name, const QString &text);      // shown meanwhile, unless its name is empty
    void of_set_page_title(const PageTitle &title) { page_title = title; } // on pages printed from the sheet
    void of_set_ask_open(bool ask) { ask_open = ask; }                     // whether to open the file at the end

private:
    void write(DataWindow &report, n_xls_workbook &workbook) const;

    ExportOptions options;
    QString tip_window_name, tip_text;
    PageTitle page_title;
    bool ask_open = false;
};

/** Asks for a file and exports the report there, as the program's windows do. */
void of_export(DataWindow &report, const PageTitle &title = {});
