#include "xls/n_cst_vu2duvur.h"
#include "datawindow/datawindow.h"
#include "runtime/clock.h"
#include "runtime/messages.h"
#include "runtime/openfile.h"
#include "xls/n_dwr_colors.h"
#include "xls/n_xls_workbook.h"
#include "xls/report_writer.h"
#include "xls/w_tipsabc.h"
#include <QApplication>
#include <QFileDialog>

using namespace Qt::StringLiterals;

void n_cst_vu2duvur::of_set_options(bool thinBorders, const QString &startObject, const QString &endObject)
{
    options.thin_borders = thinBorders;
    options.border_start_object = startObject;
    options.border_end_object = endObject;
}

void n_cst_vu2duvur::of_set_title_option(bool stretch, const QString &firstObject)
{
    options.title_option = stretch;
    options.title_object = firstObject.trimmed();
}

void n_cst_vu2duvur::of_set_tolerance(int vertical, int horizontal)
{
    const auto [across, down] = pixelsOf(Definition::Unit);
    if (vertical > 0)
        options.y_tolerance = vertical * down;
    if (horizontal > 0)
        options.x_tolerance = horizontal * across;
}

void n_cst_vu2duvur::of_set_tip_window(const QString &name, const QString &text)
{
    tip_window_name = name.trimmed();
    tip_text = text;
}

int n_cst_vu2duvur::of_export_datawindow(DataWindow &report, const QString &path)
{
    const auto refuse = [](const QString &text) {
        inform(u"提示"_s, text, QMessageBox::Critical);
        return -1;
    };
    if (report.store().definition().bands.empty())
        return refuse(u"数据窗口未指定或数据窗口已被关闭!"_s);
    if (QFile::exists(path) && !ask(u"提示"_s, u"文件 %1 已经存在,是否继续?"_s.arg(path), QMessageBox::Question, true))
        return -1;
    if (!QSaveFile(path).open(QIODevice::WriteOnly))
        return refuse(u"指定的文件路径不能写入数据,请检查!"_s);
    try {
        n_xls_workbook workbook;
        if (!workbook.of_open_file(path))
            return -1;
        write(report, workbook);
    } catch (const SheetFull &full) {
        return refuse(QString::fromUtf8(full.what()));
    } catch (const std::exception &error) {
        return refuse(u"生成文件失败!\r\n"_s + QString::fromUtf8(error.what()));
    }

    if (!ask_open)
        inform(u"提示"_s, u"报表已成功导出!文件路径为："_s + path);
    else if (ask(u"提示"_s, u"\r\n报表已成功导出到< %1 >!\r\n你是否需要现在就打开这个Excel文件?\r\n\r\n"_s.arg(path)) &&
             !openFile(path))
        inform(u"提示"_s, u"不能运行Excel程序,请检查是否已安装Microsoft Excel软件!"_s);
    return 1;
}

/**
 * Returns the rows of the sheet in which all cells get borders: from the column titles (in a crosstab, from the first
 * row) to the last row above the footer. Instead, the options may name an object in the first row and one in the last.
 */
static Span tableRows(const ReportLayout &report, const ExportOptions &options, int last)
{
    Span table = {report.style == Definition::Crosstab ? 1 : 0, last}, named = {0, 0};
    for (const BandLayout &band : report.bands) {
        if (band.firstSheetRows.empty())
            continue;
        const int heading = isPageBand(*band.band, u"header") ? firstHeading(band, options) : 0;
        if (table.first == 0 && (heading > 0 || band.band->name == "detail"_L1))
            table.first = band.firstSheetRows[size_t(std::max(1, heading)) - 1];
        if (isPageBand(*band.band, u"footer"))
            table.last = std::min(table.last, band.firstSheetRows.front() - 1);
        for (const PlacedItem &object : band.objects) {
            if (object.item->name == options.border_start_object)
                named.first = band.lastSheetRows[size_t(object.rows.first) - 1];
            if (object.item->name == options.border_end_object)
                named.last = band.lastSheetRows[size_t(object.rows.first) - 1];
        }
    }
    return {named.first ? named.first : table.first, named.last ? named.last : table.last};
}

/** Keeps the header in sight and repeats it on every printed page; withGroups: also the group headings below it. */
static void repeatHeader(n_xls_worksheet &sheet, const ReportLayout &report, bool withGroups)
{
    int rows = 0;
    for (const BandLayout &band : report.bands)
        if (isPageBand(*band.band, u"header"))
            rows = band.lastSheetRows.back() - 1;
        else if (withGroups && !band.firstSheetRows.empty() && band.band->name == "detail"_L1)
            rows = std::max(rows, band.firstSheetRows.front() - 1);
    if (rows > 0) {
        sheet.of_repeat_rows(0, rows - 1);
        sheet.of_freeze_panes(rows, 0, rows, 0);
    }
}

/** Sets the paper, orientation and margins with which the program itself prints the report. */
static void setPage(n_xls_worksheet &sheet, const DataStore &store)
{
    const QPageLayout page = pageFor(store);
    const QMarginsF margins = page.margins(QPageLayout::Inch);
    sheet.of_set_paper(store.definition().print.paper);
    sheet.of_set_orientation(page.orientation() == QPageLayout::Portrait);
    sheet.of_fit_to_pages(1, 0); // one page wide, and as many pages long as necessary
    sheet.of_set_margin_left(margins.left());
    sheet.of_set_margin_right(margins.right());
    sheet.of_set_margin_top(margins.top());
    sheet.of_set_margin_bottom(margins.bottom());
}

/**
 * Sets the texts above and below the rows on each printed page, as when the program itself prints. The title is left
 * out if the report contains one (report_title).
 */
static void setTitle(n_xls_worksheet &sheet, const DataStore &store, PageTitle title)
{
    const QMarginsF margins = pageFor(store).margins(QPageLayout::Inch);
    sheet.of_set_footer(u"&C第 &P 页 共 &N 页　　导出日期："_s + today().toString(Qt::ISODate), margins.bottom());
    sheet.of_set_margin_bottom(margins.bottom() + 0.3);
    if (store.definition().item(u"report_title"))
        return;
    title.about.replace(u'&', u"&&"_s); // a single & begins a formatting command
    sheet.of_set_header(u"&C&B&14%1&B&9\n%2"_s.arg(title.title, title.about).left(254), margins.top());
    sheet.of_set_margin_top(margins.top() + 0.6);
}

void n_cst_vu2duvur::write(DataWindow &window, n_xls_workbook &workbook) const
{
    window.acceptText();
    const DataStore &store = window.store();
    n_xls_worksheet &sheet = *workbook.of_add_worksheet();
    n_dwr_colors colors(workbook);
    // of_collect_objects() may show a message, so it must come before the wait window.
    ReportLayout report = of_collect_objects(store, std::max(0, window.currentRow()), options, colors);

    QApplication::setOverrideCursor(Qt::WaitCursor);
    const auto arrow = qScopeGuard([] { QApplication::restoreOverrideCursor(); });
    std::optional<BusyMessage> wait;
    if (!tip_window_name.isEmpty())
        wait.emplace(tip_text);

    const std::vector<double> columns = of_build_columns(report, options);
    of_build_rows(report, options);
    of_analyse_cells(report, columns, options);

    constexpr double pixelsPerCharacter = 6.5625;
    for (size_t column = 0; column + 1 < columns.size(); ++column)
        sheet.of_set_column_width(int(column), (columns[column + 1] - columns[column]) / pixelsPerCharacter);
    ReportWriter writer(sheet, colors, columns);
    const int last = writer.of_write_bands(of_find_group_bands(store, options), report, store, 0);
    writer.of_set_heights();
    if (options.thin_borders || report.style != Definition::Form)
        writer.of_draw_borders(tableRows(report, options, last));
    if (options.header_option != 0)
        repeatHeader(sheet, report, options.header_option == 1);
    setPage(sheet, store);
    if (!page_title.title.isEmpty())
        setTitle(sheet, store, page_title);
    // Without a print area, a long text in the last column would make the page wider, and so all letters smaller. The
    // area has all rows of the sheet, so that rows that somebody adds below are printed, too.
    sheet.of_set_print_area(0, 0, n_xls_worksheet::max_rows - 1, int(columns.size()) - 2);
    if (!workbook.of_close())
        throw std::runtime_error(workbook.errorText().toStdString());
}

void of_export(DataWindow &report, const PageTitle &title)
{
    QFileDialog dialog(report.window(), u"请选择输出到文件名:"_s, {}, u"Excel Files (*.XLS)"_s);
    dialog.setAcceptMode(QFileDialog::AcceptSave);
    dialog.setOption(QFileDialog::DontConfirmOverwrite); // of_export_datawindow() asks
    if (dialog.exec() != QDialog::Accepted)
        return;
    QString path = dialog.selectedFiles().constFirst();
    if (!path.endsWith(".xls"_L1, Qt::CaseInsensitive)) // another suffix may be part of a date, as in 2024.3.7
        path += ".XLS"_L1;
    n_cst_vu2duvur service;
    service.of_set_header_option(2);
    service.of_set_page_title(title);
    service.of_set_tip_window(u"w_tipsabc"_s, u"正在生成Excel文件,请稍候....."_s);
    service.of_export_datawindow(report, path);
}
