#include "datawindow/report.h"
#include "support/fixture.h"
#include "support/lists.h"
#include <QPrinter>
#include <QScrollBar>

/** Defines a report grouped by customer: each row is 10 high, a customer's heading 20 and his total 10. */
static Definition statement(bool newPage)
{
    const QByteArray text = R"toml(
        style   = "form"
        heights = { header = 30, "header.1" = 20, detail = 10, "trailer.1" = 10, summary = 10 }
        columns = [{ name = "khmc", type = "char(60)" }, { name = "je", type = "decimal(2)" }]
        groups  = [{ by = ["khmc"], newpage = %1 }]
        objects = [
          { in = "header",    text = "对账单",                  at = [0, 0],   size = [200, 28] },
          { in = "header.1",  column = "khmc",                  at = [0, 0],   size = [200, 18] },
          { in = "detail",    name = "amount", column = "je",   at = [100, 0], size = [100, 9] },
          { in = "trailer.1", expr = "sum(je for group 1)",     at = [100, 0], size = [100, 9] },
          { in = "summary",   expr = "sum(je for all)",         at = [100, 0], size = [100, 9] },
        ])toml";
    return Definition::parse(QString::fromUtf8(text).arg(newPage ? u"true"_s : u"false"_s).toUtf8(), u"statement"_s);
}

/** Adds rows, three for each customer. */
static void fill(DataStore &store, int rows)
{
    for (int row = 0; row < rows; ++row) {
        store.insertRow();
        store.setItem(row, u"khmc"_s, u"客户%1"_s.arg(row / 3));
        store.setItem(row, u"je"_s, Decimal(row));
    }
}

TEST(ReportTest, BreaksPagesBetweenBandsAndLeavesNoHeadingOrTotalAlone)
{
    struct {
        bool newPage;
        int rows;
        double room;
        std::vector<double> pages;
        std::vector<int> lastRows = {}; // of the pages before the last
    } const cases[] = {
        {false, 0, 100, {0}},           // one page even without rows
        {false, 6, 130, {0}},           // just fits
        {false, 6, 129, {0, 110}, {5}}, // the last total doesn't fit, and takes the group's total along
        {false, 6, 85, {0, 60}, {2}},   // the second heading would fit, its first row wouldn't
        {true, 6, 200, {0, 60}, {2}},   // each customer begins a page
        {false, 3, 15, {0, 15, 30, 40, 50, 60}, {0, 0, 1, 2, 2}}, // a heading higher than the page is cut
    };
    for (const auto &[newPage, rows, room, pages, lastRows] : cases) {
        SCOPED_TRACE(u"%1 rows on pages of %2"_s.arg(rows).arg(room).toStdString());
        DataStore store;
        store.setDefinition(statement(newPage));
        fill(store, rows);
        const Report report(store, 1);
        EXPECT_EQ(report.pages(room), pages);
        std::vector<int> found;
        for (size_t page = 1; page < pages.size(); ++page)
            found.push_back(report.lastRowAbove(pages[page]));
        EXPECT_EQ(found, lastRows);
        EXPECT_EQ(report.lastRowAbove(report.height()), std::max(0, rows - 1));
    }
}

TEST(ReportTest, ALongTextMakesItsRowHigher)
{
    const struct {
        QString name;
        int lines;
    } cases[] = {
        {u"水水水"_s, 1},
        {QString(30, u'水'), 4},
        {u"hardware hardware hardware"_s, 3}, // breaks between words
        {u"1219*2438*1.5mm*2B"_s, 2},         // breaks within a word that is too long for a line
    };
    DataStore store;
    store.setDefinition(Definition::parse(R"(
        style   = "form"
        heights = { header = 20, detail = 20 }
        columns = [{ name = "spmc", type = "char" }]
        objects = [{ in = "header", text = "hardware hardware hardware", at = [0, 1], size = [100, 18], wrap = true },
                   { in = "detail", column = "spmc", at = [0, 1], size = [100, 18], wrap = true }])",
                                          u"names"_s));
    for (const auto &[name, lines] : cases)
        store.setItem(store.insertRow(), u"spmc"_s, name);
    const Report report(store, 1);
    EXPECT_EQ(report.headerHeight(), report.stripOf(2)->bottom - report.stripOf(2)->top);
    const double line = QFontMetricsF(fontOf(store, store.definition().items[0], 0, 1)).height();
    for (int row = 0; const auto &[name, lines] : cases) {
        const Report::Strip &strip = *report.stripOf(row++);
        EXPECT_EQ(1 + qRound((strip.bottom - strip.top - 20) / line), lines) << name.toStdString();
    }
}

TEST(ReportTest, AListCutsNoTextOnPaper)
{
    DataStore store;
    store.setDefinition(Definition::parse(uR"(columns = [
        { name = "khmc", type = "char", heading = "客户", width = 124 },
        { name = "je", type = "number", heading = "金额", width = 20 }])"_s.toUtf8(),
                                          u"parties"_s));
    for (int length : {9, 12, 18, 30}) { // fits; fits in smaller letters; takes two lines; takes more
        const int row = store.insertRow();
        store.setItem(row, u"khmc"_s, QString(length, u'水'));
        store.setItem(row, u"je"_s, Decimal(1234567890));
    }
    const Report report(store, 1);
    std::vector<double> heights;
    for (int row = 0; row < 4; ++row)
        heights.push_back(report.stripOf(row)->bottom - report.stripOf(row)->top);
    EXPECT_EQ(heights[0], 18);
    EXPECT_EQ(heights[1], 18);
    EXPECT_GT(heights[2], 18 + 10);
    EXPECT_GT(heights[3], heights[2] + 10);
}

TEST(ReportTest, RowsOfAGroupMayShareABand)
{
    DataStore store;
    store.setDefinition(Definition::parse(R"(
        style   = "form"
        heights = { detail = 10 }
        rows_per_detail = 2
        columns = [{ name = "khmc", type = "char" }, { name = "je", type = "number" }]
        groups  = [{ by = "khmc" }]
        objects = [{ column = "je", at = [0, 0], size = [100, 9] },
                   { column = "je", at = [100, 0], size = [100, 9], name = "second", row_in_detail = 2 }])",
                                          u"labels"_s));
    fill(store, 6);
    const Report report(store, 1);
    std::vector<int> shown;
    for (int row : {0, 2, 3, 5})
        shown.push_back(report.rowOf(*store.definition().item(u"second"), row));
    EXPECT_EQ(shown, std::vector({1, -1, 4, -1}));
    EXPECT_EQ(report.stripOf(1), report.stripOf(0));
    EXPECT_EQ(report.height(), 40);
}

TEST(ReportTest, RowsAreChosenAsInAList)
{
    DataWindow window;
    window.setDefinition(statement(false));
    fill(window.store(), 3000);
    window.resize(400, 300);
    window.show();
    EXPECT_EQ(window.currentRow(), 0);
    std::vector<int> clicked;
    QObject::connect(&window, &DataWindow::clicked, [&](int row, const QString &column) {
        EXPECT_EQ(window.currentRow(), row);
        EXPECT_EQ(column, u"je");
        clicked.push_back(row);
    });
    for (int row : {5, 2999, 1500})
        clickCell(&window, row, u"je"_s);
    EXPECT_EQ(clicked, std::vector({5, 2999, 1500}));

    auto *view = static_cast<QAbstractItemView *>(window.focusProxy());
    QTest::keyClick(view, Qt::Key_End); // scrolls to the end at once
    EXPECT_EQ(view->verticalScrollBar()->value(), view->verticalScrollBar()->maximum());
    QTest::keyClick(view, Qt::Key_Up);
    EXPECT_LT(view->verticalScrollBar()->value(), view->verticalScrollBar()->maximum());
}

struct PrintTest : ProgramTest {
};

TEST_F(PrintTest, FillsAFileOrSaysWhyNot)
{
    DataWindow window;
    window.setDefinition(statement(true));
    fill(window.store(), 9);
    for (const QString &name : {folder + u"/statement.pdf"_s, folder + u"/missing/statement.pdf"_s}) {
        QPrinter printer;
        printer.setOutputFormat(QPrinter::PdfFormat);
        printer.setOutputFileName(name);
        window.print(printer);
    }
    EXPECT_EQ(takeTexts(), QStringList(u"无法打印,请检查打印机是否已连接并打开!"_s));
    QFile file(folder + u"/statement.pdf"_s);
    ASSERT_TRUE(file.open(QIODevice::ReadOnly));
    EXPECT_EQ(file.readAll().count("/Type /Page\n"), 3);
}
