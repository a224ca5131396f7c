#include "datawindow/printing.h"
#include "datawindow/report.h"
#include "runtime/clock.h"
#include "runtime/messages.h"
#include "runtime/openfile.h"
#include <QDir>
#include <QPainter>
#include <QPrinter>
#include <QPrinterInfo>
#include <QStandardPaths>

using namespace Qt::StringLiterals;

QPageLayout pageFor(const DataStore &store)
{
    const PrintSetup &setup = store.definition().print;
    auto [across, down] = pixelsOf(store.definition().units);
    across *= 72 / 96.0;
    down *= 72 / 96.0;
    const QMarginsF margins(setup.left * across, setup.top * down, setup.right * across, setup.bottom * down);
    QPageLayout page(QPageSize(QPageSize::id(setup.paper)), QPageLayout::Portrait, margins);
    const double fits = page.paintRect(QPageLayout::Point).width() / Report(store, 72 / 96.0).width();
    if (setup.landscape || (store.definition().style == Definition::Grid && fits < 0.85))
        page.setOrientation(QPageLayout::Landscape);
    return page;
}

constexpr int centred = Qt::AlignCenter | Qt::TextWordWrap;

static QFont letters(double size, bool bold = false)
{
    QFont font;
    font.setBold(bold);
    font.setPixelSize(int(size));
    return font;
}

/** Returns the name of the print job or the PDF file. */
static QString nameOf(const DataStore &store, const PageTitle &title)
{
    const Item *own = store.definition().item(u"report_title");
    return !title.title.isEmpty() ? title.title : own ? store.shownText(0, *own) : store.definition().name;
}

bool print(DataStore &store, QPrinter &printer, PageTitle title)
{
    printer.setDocName(nameOf(store, title));
    if (store.definition().item(u"report_title"))
        title = {};
    QPainter painter;
    if (!painter.begin(&printer)) {
        inform(u"提示"_s, u"无法打印,请检查打印机是否已连接并打开!"_s, QMessageBox::Warning);
        return false;
    }
    const QSizeF paper = printer.pageLayout().paintRectPixels(printer.resolution()).size();
    const double pixel = printer.resolution() / 96.0;
    const Report report(store, pixel * std::min(1.2, paper.width() / Report(store, pixel).width()));

    const QFont large = letters(18 * pixel, true), small = letters(12 * pixel);
    painter.setFont(small);
    if (painter.fontMetrics().horizontalAdvance(title.about) > paper.width())
        title.about.replace(u'　', u'\n'); // a line for each of its parts
    const double aboutHeight = painter.boundingRect(QRectF(0, 0, paper.width(), 0), centred, title.about).height();
    const double titleHeight = title.title.isEmpty() ? 0 : 36 * pixel;
    const double above = titleHeight + aboutHeight + (title.about.isEmpty() ? 0 : 6 * pixel);
    const bool numbered = report.footerHeight() == 0; // a dataobject with a footer numbers its pages itself
    const double below = numbered ? 24 * pixel : report.footerHeight();
    const double room = std::max(paper.height() / 4, paper.height() - above - report.headerHeight() - below);
    const std::vector<double> begins = report.pages(room);
    const int pages = int(begins.size());
    const QString printed = today().toString(Qt::ISODate); // stock and debts are those of this day
    for (int page = 0; page < pages; ++page) {
        if (page > 0)
            printer.newPage();
        const double from = begins[size_t(page)];
        const double to = page + 1 < pages ? begins[size_t(page) + 1] : report.height();
        const Report::Strip *first = report.stripAt(from);
        const int row = first ? first->row : 0;
        store.setPage(page + 1, pages, row);

        painter.setFont(large);
        painter.drawText(QRectF(0, 0, paper.width(), titleHeight), centred, title.title);
        painter.setFont(small);
        painter.drawText(QRectF(0, titleHeight, paper.width(), aboutHeight), centred, title.about);
        painter.save();
        painter.translate((paper.width() - report.width()) / 2, above);
        report.paintHeader(painter, row);
        painter.translate(0, report.headerHeight());
        painter.save();
        painter.setClipRect(QRectF(-pixel, -pixel, paper.width() + 2 * pixel, to - from + 2 * pixel));
        report.paint(painter, from, to);
        painter.restore();
        painter.translate(0, room);
        report.paintFooter(painter, report.lastRowAbove(to));
        painter.restore();
        if (numbered)
            painter.drawText(QRectF(0, paper.height() - below, paper.width(), below), centred,
                             u"第 %1 页 共 %2 页　　打印日期：%3"_s.arg(page + 1).arg(pages).arg(printed));
    }
    store.setPage(1, 1);
    return true;
}

static void printIntoFile(DataStore &store, const PageTitle &title)
{
    const QDir folder(QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation) + u"/打印"_s);
    folder.mkpath(u"."_s);
    const QString name = nameOf(store, title) + currentDateTime().toString(u" yyyyMMdd-HHmmss-zzz");
    const QString file = folder.filePath(QString(name).replace(u'/', u'-') + u".pdf"_s);
    QPrinter printer(QPrinter::HighResolution);
    printer.setOutputFormat(QPrinter::PdfFormat);
    printer.setOutputFileName(file);
    printer.setPageLayout(pageFor(store));
    if (print(store, printer, title) && !openFile(file))
        inform(u"提示"_s, u"没有可用的打印机，已保存为 PDF 文件：\n"_s + file);
}

void printOnDefaultPrinter(DataStore &store, const PageTitle &title)
{
    const QList<QPrinterInfo> installed = QPrinterInfo::availablePrinters();
    if (installed.isEmpty())
        return printIntoFile(store, title);
    const QPrinterInfo preferred = QPrinterInfo::defaultPrinter();
    QPrinter printer(preferred.isNull() ? installed.first() : preferred, QPrinter::HighResolution);
    printer.setPageLayout(pageFor(store));
    print(store, printer, title);
}
