#include "datawindow/datawindow.h"
#include "runtime/openfile.h"
#include "support/fixture.h"
#include "xls/n_cst_vu2duvur.h"
#include "xls/reader.h"
#include <QRegularExpression>
#include <csignal>
#include <random>
#include <sys/resource.h>

struct ExportTest : ProgramTest {
    const QString path = folder + u"/报表.xls"_s;
    DataWindow window;

    ExportTest()
    {
        answerMessages = [answer = answerMessages](const Question &question) {
            EXPECT_EQ(openedWindow(u"w_tipsabc"_s), nullptr) << question.text.toStdString();
            EXPECT_EQ(QApplication::overrideCursor(), nullptr) << question.text.toStdString();
            return answer(question);
        };
    }
    void show(const QByteArray &toml, const std::vector<std::vector<Value>> &rows)
    {
        window.setDefinition(Definition::parse(toml, u"report"_s));
        window.store().setRows(rows);
    }
    /** Exports the report, and returns the lines of readWorkbooks() that match the pattern. */
    QStringList read(const QString &pattern, n_cst_vu2duvur service = {})
    {
        QFile::remove(path);
        EXPECT_EQ(service.of_export_datawindow(window, path), 1);
        EXPECT_EQ(takeTexts(), QStringList{u"报表已成功导出!文件路径为："_s + path});
        return readWorkbooks({path}).filter(QRegularExpression(pattern));
    }
    /** Exports the report, and returns the cells of each row that aren't empty, with their columns: "1 甲, 3 12.0". */
    QStringList rows(const n_cst_vu2duvur &service = {})
    {
        static const QRegularExpression cell(u"^(\\d+) (\\d+) (?:\"(.*)\"|(\\S+)) "_s);
        QStringList rows;
        for (const QString &line : read(u"^\\d"_s, service)) {
            const auto match = cell.match(line);
            const QString value = match.captured(3) + match.captured(4);
            while (rows.size() < match.captured(1).toInt())
                rows << QString();
            if (!value.isEmpty())
                rows.back() += (rows.back().isEmpty() ? QString() : u", "_s) + match.captured(2) + u' ' + value;
        }
        return rows;
    }
};

static n_cst_vu2duvur with(const std::function<void(n_cst_vu2duvur &)> &set)
{
    n_cst_vu2duvur service;
    set(service);
    return service;
}

TEST_F(ExportTest, AListLooksAsOnTheScreen)
{
    show(R"toml(
columns = [
  { name = "khmc", type = "char",       heading = "客户", width = 100 },
  { name = "cost", type = "decimal(2)", heading = "成本", width = 100, visible = false },
  { name = "flag", type = "long",       heading = "类别", width = 50, edit = { style = "ddlb", values = [["1", "老客户"]] } },
  { name = "je",   type = "decimal(2)", heading = "金额", width = 80, format = "#,##0.00;-#,##0.00;--", color = { value = 0, expr = "if(je < 0, 255, 0)" } },
  { name = "sl",   type = "number",     heading = "数量", width = 60, format = "0.##" },
  { name = "rq",   type = "datetime",   heading = "日期", width = 120 },
]
filter = "khmc <> '丙'"
summary = [{ under = "khmc", text = "合计" }, { under = "je", expr = "sum(je for all)" }])toml",
         {{u"甲", 1, 1, *Decimal::parse(u"-1234.5"), 12, QDate(2024, 3, 7)},
          {u"丙", 1, 1, 1, 1, {}},
          {u"?", 1, 2, {}, *Decimal::parse(u"2.5"), Value(QDate(2024, 3, 7), QTime(6, 0))}});
    window.setColumnVisible(u"flag"_s, false);
    window.setColumnVisible(u"flag"_s, true);
    EXPECT_EQ(read(u"^\\d"_s), QStringList({
                                   uR"(1 1 "客户" General, 宋体 9, text 000000, lines 1111)"_s,
                                   uR"(1 2 "类别" General, 宋体 9, text 000000, lines 1111)"_s,
                                   uR"(1 3 "金额" General, 宋体 9, text 000000, lines 1111)"_s,
                                   uR"(1 4 "数量" General, 宋体 9, text 000000, lines 1111)"_s,
                                   uR"(1 5 "日期" General, 宋体 9, text 000000, lines 1111)"_s,
                                   uR"(2 1 "甲" General, 宋体 9, text 000000, lines 1111)"_s,
                                   uR"(2 2 "老客户" General, 宋体 9, text 000000, lines 1111)"_s,
                                   u"2 3 -1234.5 #,##0.00;-#,##0.00;--, 宋体 9, text ff0000, lines 1111"_s,
                                   u"2 4 12.0 0, 宋体 9, text 000000, lines 1111"_s,
                                   u"2 5 45358.0 yyyy-mm-dd, 宋体 9, text 000000, lines 1111"_s,
                                   uR"(3 1 "?" General, 宋体 9, text 000000, lines 1111)"_s,
                                   u"3 2 2.0 General, 宋体 9, text 000000, lines 1111"_s,
                                   uR"(3 3 "" General, 宋体 9, text 000000, lines 1111)"_s,
                                   u"3 4 2.5 0.##, 宋体 9, text 000000, lines 1111"_s,
                                   u"3 5 45358.25 yyyy-mm-dd hh:mm:ss, 宋体 9, text 000000, lines 1111"_s,
                                   uR"(4 1 "合计" General, 宋体 9, text 000000, lines 1111)"_s,
                                   uR"(4 2 "" General, 宋体 10, lines 1111)"_s,
                                   u"4 3 -1234.5 #,##0.00;-#,##0.00;--, 宋体 9, text 000000, lines 1111"_s,
                                   uR"(4 4 "" General, 宋体 10, lines 1111)"_s,
                                   uR"(4 5 "" General, 宋体 10, lines 1111)"_s,
                               }));
    // The printed area ends with the last column, even where a long text reaches beyond it.
    EXPECT_EQ(read(u"^printed"_s), QStringList(u"printed $A$1:$E$65536"_s));
}

TEST_F(ExportTest, BandsComeAsInTheReport)
{
    const QByteArray report = R"toml(
style   = "form"
heights = { header = 50, "header.1" = 20, detail = 20, "trailer.2" = 20, "trailer.1" = 20, summary = 20, footer = 20 }
columns = [{ name = "khmc", type = "char" }, { name = "types", type = "char" }, { name = "je", type = "number" }]
sparse  = ["types"]
objects = [
  { in = "header", name = "report_title", text = "对账单", at = [0, 0],   size = [200, 30] },
  { in = "header", name = "types_t", text = "类别",       at = [0, 30],   size = [99, 20] },
  { in = "header", name = "je_t",    text = "金额",       at = [100, 30], size = [100, 20] },
  { column = "types",                                     at = [0, 0],    size = [99, 20] },
  { column = "je",                                        at = [100, 0],  size = [100, 20] },
  { in = "summary", expr = "sum(je for all)",             at = [100, 0],  size = [100, 20] },
  { in = "footer",  expr = "khmc + '完'",                 at = [0, 0],    size = [99, 20] },
)toml",
                     party = R"({ in = "header.1", name = "party", column = "khmc", at = [0, 0], size = [99, 20] },)",
                     titles = R"({ in = "header.1", text = "明细", at = [0, 0], size = [99, 20] },)",
                     totals = R"toml({ in = "trailer.2", expr = "sum(je for group 2)", at = [100, 0], size = [99, 20] },
                                     { in = "trailer.1", expr = "sum(je for group 1)", at = [100, 0], size = [99, 20] },)toml",
                     oneGroup = "]\ngroups = [{ by = 'khmc', newpage = true }]",
                     twoGroups = "]\ngroups = [{ by = 'khmc', newpage = true }, { by = 'types' }]";
    const struct {
        const char *what;
        QByteArray objects;
        n_cst_vu2duvur service;
        QString rows;
        QStringList pages;
    } cases[] = {
        {"totals from the inner to the outer",
         party + totals + twoGroups,
         {},
         u"1 甲; 1 销售, 2 1.0; 2 2.0; 2 3.0; 1 退货, 2 3.0; 2 3.0; 2 6.0; 1 乙; 1 退货, 2 4.0; 2 4.0; 2 4.0"_s,
         {u"page 10"_s}},
        {"headings and totals once, as the caller wants it",
         party + totals + twoGroups,
         with([](auto &service) { service.of_set_group_newpage(false); }),
         u"1 甲; 1 销售, 2 1.0; 2 2.0; 1 退货, 2 3.0; 1 退货, 2 4.0; 2 4.0; 2 4.0"_s,
         {}},
        {"headings stay in sight with the header",
         party + totals + twoGroups,
         with([](auto &service) { service.of_set_header_option(1); }),
         u"1 甲; 1 销售, 2 1.0; 2 2.0; 2 3.0; 1 退货, 2 3.0; 2 3.0; 2 6.0; 1 退货, 2 4.0; 2 4.0; 2 4.0"_s,
         {u"frozen 3"_s, u"page 10"_s}},
        {"the only group begins pages",
         party + oneGroup,
         with([](auto &service) { service.of_set_header_option(2); }),
         u"1 甲; 1 销售, 2 1.0; 2 2.0; 1 退货, 2 3.0; 1 乙; 1 退货, 2 4.0"_s,
         {u"frozen 2"_s, u"page 7"_s}},
        {"its heading doesn't tell of it",
         titles + oneGroup,
         {},
         u"1 明细; 1 销售, 2 1.0; 2 2.0; 1 退货, 2 3.0; 1 退货, 2 4.0"_s,
         {}},
    };
    for (const auto &[what, objects, service, expected, pages] : cases) {
        SCOPED_TRACE(what);
        show(report + objects, {{u"甲", u"销售", 1}, {u"甲", u"销售", 2}, {u"甲", u"退货", 3}, {u"乙", u"退货", 4}});
        EXPECT_EQ(rows(service).join(u"; "_s), u"1 对账单; 1 类别, 2 金额; "_s + expected + u"; 2 10.0; 1 乙完"_s);
        EXPECT_EQ(read(u"^(page|frozen)"_s, service), pages);
    }
}

TEST_F(ExportTest, ObjectsOfAnyPlaceFindTheirCells)
{
    const auto lineColumns = with([](auto &service) { service.of_set_line_columns(true); });
    const auto titles = with([](auto &service) { service.of_set_title_option(true, {}); });
    const auto table = with([](auto &service) { service.of_set_options(true, u"b"_s, u"c"_s); });
    const auto tolerant = with([](auto &service) { service.of_set_tolerance(0, 100); });
    const auto skip = with([](auto &service) { service.of_set_skip_line_tag(u"screen"_s); });
    const struct {
        const char *what, *objects;
        n_cst_vu2duvur service;
        QStringList expected;
    } cases[] = {
        {"too close for cells of their own",
         R"({ text = "合计", at = [0, 0], size = [60, 20] }, { column = "n", at = [5, 0], size = [60, 20], format = "0.00" })",
         {},
         {uR"(1 1 "合计12" General)"_s}},
        {"take turns in one place",
         R"({ text = "无", at = [0, 0], size = [60, 20], visible = { value = true, expr = "n = 0" } },
            { column = "n", at = [0, 0], size = [60, 20], format = "0.00" })",
         {},
         {u"1 1 12.0 0.00"_s}},
        {"nothing but blanks",
         R"({ text = "  ", at = [0, 0], size = [60, 20] }, { column = "n", at = [5, 0], size = [60, 20] },
            { text = "  ", at = [70, 0], size = [60, 20], border = "box" })",
         {},
         {u"1 1 12.0 General"_s, uR"(1 2 "" General, lines 1111)"_s}},
        {"words in a format",
         R"({ column = "n", at = [0, 0], size = [60, 20], format = "共0.00 kg" })",
         {},
         {u"1 1 12.0 \"共\"0.00 \"kg\""_s}},
        {"a colour and a quote in a format",
         R"({ column = "n", at = [0, 0], size = [60, 20], format = '[red]0.00\"' })",
         {},
         {uR"(1 1 12.0 [red]0.00\")"_s}},
        {"half days",
         R"({ column = "t", at = [0, 0], size = [60, 20], format = "h:mm am/pm 北京" })",
         {},
         {u"1 1 45358.25 h:mm am/pm \"北京\""_s}},
        {"a text with more lines than its row",
         R"({ text = "a\nb", at = [0, 0], size = [60, 18] })",
         {},
         {uR"(1 1 "a\nb" General, top)"_s}},
        {"a text begins further right than its column",
         R"({ column = "n", at = [0, 0], size = [100, 20] }, { in = "footer", text = "a", at = [30, 0], size = [60, 20] })",
         {},
         {u"1 1 12.0 General"_s, uR"(2 1 "        a" General)"_s}},
        {"edges that are meant as one",
         R"({ text = "a", at = [0, 0], size = [100, 19] }, { text = "b", at = [20, 20], size = [80, 19], align = "right" })",
         tolerant,
         {uR"(1 1 "a" General)"_s, uR"(2 1 "b" General)"_s}},
        {"wide and high ones",
         R"({ text = "a", at = [0, 0], size = [160, 19] }, { text = "b", at = [161, 0], size = [60, 40] },
            { text = "\"c\"", at = [0, 20], size = [79, 20] }, { text = "d", at = [80, 20], size = [80, 20] })",
         {},
         {u"merged 1 1 1 2"_s, u"merged 1 3 2 3"_s, uR"(1 1 "a" General)"_s, uR"(1 3 "b" General)"_s,
          uR"(2 1 "c" General)"_s, uR"(2 2 "d" General)"_s}},
        {"rows that overlap a little",
         R"({ text = "a", at = [0, 0], size = [160, 20] }, { text = "b", at = [0, 19], size = [79, 20] },
            { text = "c", at = [80, 17], size = [80, 20] })",
         {},
         {u"merged 1 1 1 2"_s, uR"(1 1 "a" General)"_s, uR"(2 1 "b" General)"_s, uR"(2 2 "c" General)"_s}},
        {"a column that other rows enter or leave a little off its edge",
         R"({ text = "a", at = [0, 0], size = [80, 19], align = "right" }, { text = "b", at = [77, 20], size = [80, 20] },
            { in = "footer", text = "c", at = [75, 0], size = [80, 20] })",
         {},
         {uR"(1 1 "a" General)"_s, uR"(2 2 "b" General)"_s, uR"(3 2 "c" General)"_s}},
        {"lines",
         R"(
            { text = "a", at = [4, 2], size = [90, 16] }, { text = "b", at = [104, 2], size = [90, 16], border = "box" },
            { line = [0, 0, 200, 0], pen = "dash" }, { line = [0, 20, 100, 20], thickness = 2 },
            { line = [100, 0, 100, 20], thickness = 3 }, { line = [200, 0, 200, 20], tag = "screen" },
            { line = [0, 20, 100, 20], visible = { value = true, expr = "n = 0" } })",
         skip,
         {uR"(1 1 "a" General, lines 0302)"_s, uR"(1 2 "b" General, lines 5311)"_s}},
        {"a row to be filled in by hand, and a line at the right end",
         R"({ text = "a", at = [0, 2], size = [90, 16] }, { line = [0, 0, 100, 0] }, { line = [0, 20, 100, 20] },
            { line = [0, 40, 100, 40] }, { line = [100, 0, 100, 40] })",
         {},
         {uR"(1 1 "a" General, lines 0111)"_s, uR"(2 1 "" General, lines 0011)"_s}},
        {"lines around less than a column",
         R"({ text = "a", at = [2, 2], size = [46, 16] }, { text = "b", at = [52, 2], size = [46, 16] },
            { line = [0, 20, 100, 20] }, { line = [50, 0, 50, 20] }, { line = [100, 0, 100, 20] },
            { in = "footer", text = "c", at = [2, 0], size = [46, 16] }, { in = "header", text = "d", at = [220, 0], size = [46, 16] })",
         {},
         {uR"(1 3 "d" General)"_s, uR"(2 1 "a" General, lines 0001)"_s, uR"(2 2 "b" General, lines 1001)"_s,
          uR"(2 3 "" General, lines 1000)"_s, uR"(3 1 "c" General)"_s}},
        {"a band with nothing but a line",
         R"({ text = "a", at = [0, 0], size = [99, 40] }, { in = "footer", line = [0, 4, 100, 4] },
            { in = "footer", line = [0, 6, 100, 6], thickness = 3, visible = { value = true, expr = "n = 0" } })",
         {},
         {uR"(1 1 "a" General, lines 0001)"_s}},
        {"a table drawn with lines",
         R"(
            { text = "a", at = [20, 12], size = [50, 16] }, { text = "b", at = [120, 2], size = [50, 16] },
            { text = "c", at = [140, 22], size = [50, 16] },
            { line = [0, 0, 200, 0] }, { line = [100, 20, 200, 20] }, { line = [0, 40, 200, 40] },
            { line = [0, 0, 0, 40] }, { line = [100, 0, 100, 40] }, { line = [200, 0, 200, 40] })",
         lineColumns,
         {u"merged 1 1 2 1"_s, uR"(1 1 "a" General, lines 1101)"_s, uR"(1 2 "b" General, lines 1111)"_s,
          uR"(2 1 "" General, lines 1101)"_s, uR"(2 2 "c" General, lines 1011)"_s}},
        {"headings of different heights",
         R"({ in = "header", name = "a_t", text = "a", at = [0, 10], size = [99, 16] },
            { in = "header", name = "b_t", text = "b", at = [100, 0], size = [99, 19] },
            { in = "header", name = "c_t", text = "c", at = [100, 20], size = [99, 19] })",
         titles,
         {u"merged 1 1 2 1"_s, uR"(1 1 "a" General)"_s, uR"(1 2 "b" General)"_s, uR"(2 2 "c" General)"_s}},
        {"a table from one object to another",
         R"({ text = "a", at = [0, 0], size = [99, 12] }, { name = "b", text = "b", at = [0, 13], size = [99, 12] },
            { name = "c", text = "c", at = [0, 26], size = [99, 12] })",
         table,
         {uR"(1 1 "a" General)"_s, uR"(2 1 "b" General, lines 1111)"_s, uR"(3 1 "c" General, lines 1111)"_s}},
    };
    for (const auto &[what, objects, service, expected] : cases) {
        show(QByteArray("style = 'form'\nheights = { header = 40, detail = 40, footer = 40 }\n"
                        "columns = [{ name = 'n', type = 'number' }, { name = 't', type = 'datetime' }]\nobjects = [") +
                 objects + "]",
             {{12, Value(QDate(2024, 3, 7), QTime(6, 0))}});
        QStringList found = read(u"^(merged|\\d+ \\d+ (\"[^\"]|\\d|.*lines))"_s, service);
        found.replaceInStrings(u", 宋体 9, text 000000"_s, QString()).replaceInStrings(u", 宋体 10"_s, QString());
        EXPECT_EQ(found, expected) << what;
    }
}

TEST_F(ExportTest, ACrosstabHasTheColumnsOfItsDetailBandAndLinesFromItsTop)
{
    show(R"toml(
style = "crosstab"
heights = { "header[1]" = 20, "header[2]" = 20, detail = 20 }
columns = [{ name = "a", type = "char" }, { name = "b", type = "number" }]
objects = [
  { in = "header[1]", text = "金额", at = [0, 0], size = [100, 18] },
  { in = "header[1]", line = [50, 19, 200, 19] },
  { in = "header[2]", name = "a_t", text = "类别", at = [0, 0], size = [100, 18] },
  { in = "header[2]", name = "b_t", text = "三月", at = [101, 0], size = [100, 18] },
  { column = "a", at = [0, 0], size = [100, 18] },
  { column = "b", at = [101, 0], size = [100, 18] },
])toml",
         {{u"x", 1}});
    const QStringList cells = read(u"^\\d"_s);
    EXPECT_EQ(cells.size(), 6);
    EXPECT_EQ(cells.filter(u"lines 1111"_s), cells);
}

TEST_F(ExportTest, ReportsInsideTakeTheRowsThatTheyNeed)
{
    sql(u"DELETE FROM clientml"_s);
    sql(u"INSERT INTO clientml (khmc, flag) VALUES ('甲一', '客户'), ('甲二', '客户'), ('乙', '客户')"_s);
    show(R"toml(
style = "form"
heights = { detail = 80, summary = 20 }
band_colors = { detail = 0xffffff }
columns = [{ name = "a", type = "char" }]
objects = [
  { column = "a", at = [0, 0], size = [100, 18] },
  { report = "dw_gysml_find", args = ["a + '%'"], at = [120, 20], size = [300, 38], visible = { value = true, expr = "a <> '乙'" } },
  { text = "beside", at = [0, 20], size = [100, 18] },
  { text = "too", at = [0, 40], size = [100, 18] },
  { line = [0, 60, 100, 60] },
  { text = "below", at = [0, 62], size = [100, 18] },
  { in = "summary", text = "end", at = [0, 0], size = [100, 18] },
])toml",
         {{u"甲"}, {u"丙"}, {u"乙"}});
    EXPECT_EQ(rows(),
              QStringList({u"1 甲"_s, u"1 beside"_s, u"1 too, 2 名称, 3 类别"_s, u"2 甲二, 3 客户"_s,
                           u"2 甲一, 3 客户"_s, u"1 below"_s, u"1 丙"_s, u"1 beside"_s, u"1 too, 2 名称, 3 类别"_s,
                           u"1 below"_s, u"1 乙"_s, u"1 beside"_s, u"1 too"_s, u"1 below"_s, u"1 end"_s}));
    EXPECT_THAT(read(u"^\\d+ 1 .*lines"_s),
                testing::ElementsAre(uR"(5 1 "" General, 宋体 10, fill ffffff, lines 0001)"_s,
                                     uR"(9 1 "too" General, 宋体 9, text 000000, fill ffffff, lines 0001)"_s,
                                     uR"(13 1 "too" General, 宋体 9, text 000000, fill ffffff, lines 0001)"_s));
}

TEST_F(ExportTest, ReportsInsideFollowEachOther)
{
    show(R"toml(
style = "form"
heights = { detail = 60 }
objects = [
  { text = "a", at = [0, 0], size = [100, 18] },
  { report = "dw_offer_ggdw", at = [0, 20], size = [600, 20] },
  { report = "dw_offer_mdmc", at = [0, 40], size = [600, 20] },
])toml",
         {{}});
    EXPECT_EQ(rows(), QStringList({u"1 a"_s, QString(), u"1 单位"_s, u"1 个"_s, u"1 仓库"_s, u"1 仓库"_s}));
}

TEST_F(ExportTest, AReportInsideThatCountsInOtherUnitsIsLeftOut)
{
    show(R"toml(
style = "form"
units = "unit"
heights = { detail = 200 }
objects = [
  { text = "a", at = [0, 0], size = [400, 72] },
  { name = "x", report = "dw_offer_ggdw", at = [0, 80], size = [1400, 80] },
  { text = "b", at = [0, 164], size = [400, 72] },
])toml",
         {{}});
    n_cst_vu2duvur service;
    service.of_set_tip_window(u"w_tipsabc"_s, u"请稍候"_s);
    EXPECT_EQ(service.of_export_datawindow(window, path), 1);
    EXPECT_EQ(
        takeTexts(),
        QStringList(
            {u"当前报表的子数据窗口或嵌套数据窗口的计量单位不一致!\r\n\r\n对象名称：:x\r\n报表的计量类型：0\r\n对象的计量类型：1"_s,
             u"报表已成功导出!文件路径为："_s + path}));
    EXPECT_EQ(readWorkbooks({path}).filter(QRegularExpression(uR"(^(1 1 "a"|2 1 "b"))"_s)).size(), 2);
}

TEST_F(ExportTest, LabelsStandSideBySide)
{
    show(R"toml(
style = "form"
rows_per_detail = 2
heights = { detail = 20 }
columns = [{ name = "a", type = "char" }, { name = "b", type = "char" }]
groups  = [{ by = "a" }]
objects = [{ column = "b", at = [0, 0], size = [99, 18] },
           { column = "b", name = "second", at = [100, 0], size = [99, 18], row_in_detail = 2, border = "box" }])toml",
         {{u"x", u"1"}, {u"y", u"2"}, {u"y", u"3"}, {u"y", u"4"}});
    EXPECT_EQ(rows(), QStringList({u"1 1"_s, u"1 2, 2 3"_s, u"1 4"_s}));
    EXPECT_EQ(read(u"lines"_s), QStringList{uR"(2 2 "3" General, 宋体 9, text 000000, lines 1111)"_s});
}

TEST_F(ExportTest, TheLastColumnHasRoomForAllThatBeginsThere)
{
    show(R"(
style = "form"
heights = { header = 20, detail = 20 }
columns = [{ name = "a", type = "char" }]
objects = [{ in = "header", text = "a", at = [0, 0], size = [20, 18] }, { column = "a", at = [2, 0], size = [103, 18] }])",
         {{u"x"}});
    EXPECT_EQ(read(u"^width"_s), QStringList{u"width 1 16"_s});
}

TEST_F(ExportTest, ATextThatWrapsMakesItsRowHigher)
{
    show(R"(
style = "form"
heights = { detail = 20 }
columns = [{ name = "a", type = "char" }]
objects = [{ column = "a", at = [0, 0], size = [100, 18], wrap = true }])",
         {{u"水"}, {QString(30, u'水')}, {QString(60, u'8')}}); // the last has no blank to break at
    const QStringList heights = read(u"^height"_s);
    EXPECT_EQ(heights[0], u"height 1 16.25"_s);
    for (const QString &height : heights.mid(1))
        EXPECT_GT(height.section(u' ', 2).toDouble(), 16 + 3 * 10);
}

/** Texts at random places, some of them overlapping, must each be in the workbook exactly once. */
TEST_F(ExportTest, NothingIsLost)
{
    std::mt19937 random(7);
    const auto below = [&random](int end) { return int(random() % unsigned(end)); };
    QStringList files, texts;
    std::vector<QByteArray> reports;
    for (int i = 0; i < 60; ++i) {
        QByteArray objects;
        for (int k = 0; k < 8; ++k) {
            texts << u"<%1 %2>"_s.arg(i).arg(k);
            objects +=
                u"{ text = '%1', at = [%2, %3], size = [%4, %5] }, { line = [%2, %3, %4, %5] },\n"_s.arg(texts.back())
                    .arg(below(400))
                    .arg(below(80))
                    .arg(10 + below(200))
                    .arg(10 + below(40))
                    .toUtf8();
        }
        reports.push_back("style = 'form'\nheights = { detail = 100 }\nobjects = [" + objects + "]");
        window.setDefinition(Definition::parse(reports.back(), u"random"_s));
        window.store().insertRow();
        files << folder + u"/%1.xls"_s.arg(i);
        n_cst_vu2duvur service;
        service.of_set_line_columns(i % 2);
        ASSERT_EQ(service.of_export_datawindow(window, files.back()), 1);
    }
    const QString found = readWorkbooks(files).join(u'\n');
    for (int i = 0; i < texts.size(); ++i)
        EXPECT_EQ(found.count(texts[i]), 1) << texts[i].toStdString() << " in\n"
                                            << reports[size_t(i / 8)].toStdString();
}

TEST_F(ExportTest, TheFileOpensIfTheOperatorWantsTo)
{
    show("columns = [{ name = 'a', type = 'char', width = 50 }]", {{u"x"}});
    QStringList opened;
    openFile = [&opened](const QString &file) {
        opened << file;
        return true;
    };
    const QString question = u"\r\n报表已成功导出到< %1 >!\r\n你是否需要现在就打开这个Excel文件?\r\n\r\n"_s.arg(path);
    for (bool wanted : {true, false}) {
        if (!wanted)
            refused = {question};
        QFile::remove(path);
        n_cst_vu2duvur service;
        service.of_set_ask_open(true);
        EXPECT_EQ(service.of_export_datawindow(window, path), 1);
        EXPECT_EQ(takeTexts(), QStringList(question));
        EXPECT_EQ(std::exchange(opened, {}), wanted ? QStringList(path) : QStringList());
    }
}

TEST_F(ExportTest, AFailureSaysSoAndLeavesTheOldFile)
{
    const QByteArray list = "columns = [{ name = 'a', type = 'char', width = 50 }]";
    QByteArray wide = "columns = [";
    for (int i = 0; i < 257; ++i)
        wide += "{ name = 'c" + QByteArray::number(i) + "', type = 'char', width = 20 }, ";
    const QString question = u"文件 %1 已经存在,是否继续?"_s.arg(path);
    const struct {
        QByteArray report;
        int rows;
        QString message;
    } cases[] = {
        {"", 0, u"数据窗口未指定或数据窗口已被关闭!"_s},
        {list, 65536, u"报表的行数不能大于65536行,生成文件失败!"_s},
        {wide + "]", 1, u"报表的列数不能大于256列,生成文件失败!"_s},
        {"style = 'form'\nheights = { detail = 50 }\n"
         "objects = [{ report = 'nowhere', at = [0, 0], size = [9, 9] }]",
         1, u"生成文件失败!\r\nthere is no dataobject 'nowhere'"_s},
    };
    QFile old(path);
    ASSERT_TRUE(old.open(QIODevice::WriteOnly) && old.write("old") == 3);
    old.close();
    const auto exportFails = [&](const QString &file) {
        n_cst_vu2duvur service;
        service.of_set_tip_window(u"w_tipsabc"_s, u"请稍候"_s);
        EXPECT_EQ(service.of_export_datawindow(window, file), -1);
        EXPECT_EQ(QDir(folder).entryList(QDir::Files), QStringList{u"报表.xls"_s});
        EXPECT_EQ(QFileInfo(path).size(), 3);
        QStringList said = takeTexts();
        said.removeOne(question);
        return said.join(u'|');
    };
    for (const auto &[report, count, message] : cases) {
        window.setDefinition(report.isEmpty() ? Definition() : Definition::parse(report, u"report"_s));
        const size_t columns = window.store().definition().columns.size();
        window.store().setRows(std::vector(size_t(count), std::vector<Value>(columns)));
        EXPECT_EQ(exportFails(path), message);
    }

    show(list, std::vector(5000, std::vector<Value>{u"x"}));
    EXPECT_EQ(exportFails(folder + u"/nowhere/x.xls"_s), u"指定的文件路径不能写入数据,请检查!"_s);
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit usual;
    getrlimit(RLIMIT_FSIZE, &usual);
    const rlimit full = {20000, usual.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    EXPECT_THAT(exportFails(path).toStdString(), testing::StartsWith("生成文件失败!\r\n"));
    setrlimit(RLIMIT_FSIZE, &usual);
    refused = {question};
    EXPECT_EQ(exportFails(path), QString());
}
