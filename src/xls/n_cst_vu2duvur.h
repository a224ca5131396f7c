#pragma once
#include "datawindow/printing.h"
#include "xls/report_layout.h"

class DataWindow;
class n_xls_workbook;

/**
 * Exports the list or report in a DataWindow to a workbook that looks the same. Set the options, then call
 * of_export_datawindow(): it informs the operator of success or failure itself, and replaces an existing file only when
 * the new one is complete.
 */
class n_cst_vu2duvur
{
public:
    int of_export_datawindow(DataWindow &report, const QString &path); // returns 1, or -1 if no file was written

    // The options are explained at ExportOptions.
    void of_set_options(bool thinBorders, const QString &startObject, const QString &endObject);
    void of_set_thin_borders(bool thinBorders) { options.thin_borders = thinBorders; }
    void of_set_title_option(bool stretch, const QString &firstObject);
    void of_set_header_option(int option) { options.header_option = option; }
    void of_set_group_newpage(bool repeat) { options.repeat_group_bands = repeat; }
    void of_set_line_columns(bool lineColumns) { options.line_columns = lineColumns; }
    void of_set_skip_line_tag(const QString &tag) { options.skip_line_tag = tag.trimmed(); }
    void of_set_tolerance(int vertical, int horizontal);                   // in units of Definition::Unit; 0: unchanged
    void of_set_tip_window(const QString &name, const QString &text);      // the wait window; none if name is empty
    void of_set_page_title(const PageTitle &title) { page_title = title; } // for pages printed from the sheet
    void of_set_ask_open(bool ask) { ask_open = ask; }                     // true: offers to open the file at the end

private:
    void write(DataWindow &report, n_xls_workbook &workbook) const;

    ExportOptions options;
    QString tip_window_name, tip_text;
    PageTitle page_title;
    bool ask_open = false;
};

/** Asks the operator for a file name and exports the report there, with the options that all windows use. */
void of_export(DataWindow &report, const PageTitle &title = {});
