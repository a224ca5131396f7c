#include "support/fixture.h"
#include "xls/n_dwr_colors.h"
#include "xls/n_xls_workbook.h"
#include "xls/reader.h"

/** Compares a workbook with what another program reads from it. */
struct ReadBackTest : ProgramTest {
    const QString path = folder + u"/报表.xls"_s;
    n_xls_workbook workbook;
    n_xls_worksheet &sheet = *workbook.of_add_named_worksheet(u"应收款"_s);

    n_xls_cell put(int row, int column, const Value &value, const std::function<void(n_xls_format &)> &change = {})
    {
        n_xls_cell cell = sheet.of_get_cell(row, column);
        cell.setValue(value);
        if (change) {
            n_xls_format format = cell.format();
            change(format);
            cell.setFormat(format);
        }
        return cell;
    }

    QStringList readBack()
    {
        EXPECT_TRUE(workbook.of_open_file(path) && workbook.of_close());
        return readWorkbooks({path});
    }
};

TEST_F(ReadBackTest, CellsKeepTheirValuesAndLooks)
{
    n_dwr_colors colors(workbook);
    put(1, 1, u"a\r\nb\rc 𠮷<&>");
    put(2, 1, {}, [](auto &f) { f.of_set_border(1); });
    put(3, 1, *Decimal::parse(u"-1234567.89"), [](auto &f) { f.of_set_num_format(u"#,##0.00"_s); });
    put(4, 1, QDate(2024, 2, 29), [](auto &f) { f.of_set_num_format(u"yyyy/mm/dd"_s); });
    put(5, 1, Value(QDate(1899, 12, 30), QTime(6, 0)), [](auto &f) { f.of_set_num_format(u"hh:mm"_s); });
    put(6, 1, u"粗", [&](auto &f) {
        f.font_name = u"黑体"_s;
        f.font_size = 16;
        f.of_set_bold(true);
        f.of_set_font_italic(true);
        f.of_set_font_color(colors.of_get_color_index(0x0000FF));
        f.of_set_bg_color(colors.of_get_color_index(0x563412));
        f.border_left = 2;
    });
    // Half a character and a number format with an open quote stay out of the file.
    put(7, 1, u"x"_s + QChar(0xD800), [](auto &f) { f.of_set_num_format(u"0\"个"_s); });
    EXPECT_EQ(readBack(), QStringList({
                              u"sheet 应收款"_s,
                              uR"(1 1 "a\nb\nc 𠮷<&>" General, 宋体 10)"_s,
                              uR"(2 1 "" General, 宋体 10, lines 1111)"_s,
                              uR"(3 1 -1234567.89 #,##0.00, 宋体 10)"_s,
                              uR"(4 1 45351.0 yyyy/mm/dd, 宋体 10)"_s,
                              uR"(5 1 0.25 hh:mm, 宋体 10)"_s,
                              uR"(6 1 "粗" General, 黑体 16, bold, italic, text ff0000, fill 123456, lines 2000)"_s,
                              uR"(7 1 "x?" General, 宋体 10)"_s,
                          }));
}

TEST_F(ReadBackTest, MergedCellsShowTheFirstAndEndWithTheLinesOfTheLast)
{
    const auto merge = [this](int top, int left, int bottom, int right) {
        sheet.of_merge_cells(top, left, bottom, right);
        if (top <= bottom)
            sheet.of_get_cell(top, left).setSpan(bottom, right);
    };
    put(2, 1, u"一", [](auto &f) { f.border_left = 1; });
    put(2, 2, u"hidden");
    put(3, 2, {}, [](auto &f) { f.border_right = 5; });
    merge(2, 1, 3, 2);
    merge(2, 1, 3, 2); // again
    merge(3, 2, 4, 3); // overlaps
    merge(4, 3, 4, 3); // a single cell
    merge(5, 1, 4, 1); // upside down
    put(5, 1, u"reaches over");
    sheet.of_get_cell(5, 1).setSpan(5, 3); // without merging
    put(5, 3, u"stays");
    EXPECT_EQ(readBack(), QStringList({
                              u"sheet 应收款"_s,
                              u"merged 2 1 3 2"_s,
                              uR"(2 1 "一" General, 宋体 10, lines 1050)"_s,
                              uR"(2 2 "" General, 宋体 10, lines 1050)"_s,
                              uR"(3 1 "" General, 宋体 10, lines 1050)"_s,
                              uR"(3 2 "" General, 宋体 10, lines 1050)"_s,
                              uR"(4 1 "" General, 宋体 10)"_s,
                              uR"(4 2 "" General, 宋体 10)"_s,
                              uR"(4 3 "" General, 宋体 10)"_s,
                              uR"(5 1 "reaches over" General, 宋体 10)"_s,
                              uR"(5 2 "" General, 宋体 10)"_s,
                              uR"(5 3 "stays" General, 宋体 10)"_s,
                          }));
    QFile file(path);
    ASSERT_TRUE(file.open(QIODevice::ReadOnly));
    EXPECT_FALSE(file.readAll().contains(QByteArray("h\0i\0d\0d\0e\0n", 11)));
}

/** Fills a sheet up to its last row and column. Some texts are longer than a record. With so many texts, their index
 * can't name every eighth one, and the file is so large (above 7 MB) that it needs a further table of its sectors. */
TEST_F(ReadBackTest, AFullSheetLosesNothing)
{
    QStringList expected = {u"sheet 应收款"_s};
    const auto expect = [&expected](int row, int column, const QString &text) {
        expected << uR"(%1 %2 "%3" General, 宋体 10)"_s.arg(row).arg(column).arg(text);
    };
    for (int row = 1; row <= 65536; ++row) {
        const QString text = QString::number(row) + u"𠮷"_s.repeated(row % 9999 ? 25 : 2100);
        put(row, 1, text);
        expect(row, 1, text);
    }
    put(65536, 256, u"𠮷"_s.repeated(20000));
    for (int column = 2; column < 256; ++column)
        expect(65536, column, {});
    expect(65536, 256, u"𠮷"_s.repeated(16383)); // as much as a cell can hold
    EXPECT_TRUE(readBack() == expected);
    EXPECT_GT(QFileInfo(path).size(), 7'200'000);

    EXPECT_THROW(sheet.of_get_cell(65537, 1), SheetFull);
    EXPECT_THROW(sheet.of_get_cell(1, 257), SheetFull);
}
