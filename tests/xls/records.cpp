#include "support/fixture.h"
#include "xls/n_xls_workbook.h"
#include <QtEndian>

using Book = n_xls_workbook;
using Sheet = n_xls_worksheet;

/** Returns the records of a workbook as "type: bytes", all in hexadecimal. */
static QStringList recordsOf(const QString &path)
{
    QFile file(path);
    EXPECT_TRUE(file.open(QIODevice::ReadOnly));
    const QByteArray content = file.readAll();
    const auto number = [&](qsizetype at) { return qFromLittleEndian<quint32>(content.data() + at); };
    const auto sector = [](quint32 index) { return 512 * (qsizetype(index) + 1); };
    const qsizetype entry = sector(number(48)) + 128; // the directory's second entry is the stream of records
    qsizetype at = sector(number(entry + 116));
    QStringList records;
    for (const qsizetype end = at + number(entry + 120); at < end && number(at) != 0;) {
        const int kind = number(at) & 0xFFFF, length = number(at) >> 16;
        records << u"%1: "_s.arg(kind, 0, 16) + QString::fromLatin1(content.mid(at + 4, length).toHex(' '));
        at += 4 + length;
    }
    return records;
}

struct RecordTest : ProgramTest {
};

TEST_F(RecordTest, SayWhatWasSet)
{
    n_xls_format percent;
    percent.of_set_num_format(u"0.0%"_s);
    const struct {
        const char *what;
        std::function<void(Book &, Sheet &)> set;
        QStringList expected; // and no other records of these kinds
    } cases[] = {
        {"nothing",
         [](Book &, Sheet &) {},
         {u"42: b0 04"_s, u"3d: 00 00 00 00 bc 25 72 15 38 00 00 00 00 00 01 00 58 02"_s, u"22: 00 00"_s,
          u"fc: 00 00 00 00 00 00 00 00"_s, u"ff: 08 00"_s, u"1ae: 01 00 01 04"_s, u"17: 01 00 00 00 00 00 00 00"_s,
          u"82: 01 00"_s, u"2a: 00 00"_s, u"81: c1 04"_s, u"15: 00 00 01"_s,
          u"a1: 09 00 64 00 01 00 01 00 01 00 02 00 58 02 58 02 00 00 00 00 00 00 e0 3f 00 00 00 00 "
          u"00 00 e0 3f 01 00"_s,
          u"200: 00 00 00 00 00 00 00 00 00 00 00 01 00 00"_s,
          u"23e: b6 06 00 00 00 00 40 00 00 00 00 00 00 00 00 00 00 00"_s,
          u"1d: 03 00 00 00 00 00 00 01 00 00 00 00 00 00 00"_s}},
        {"the second of three sheets is shown",
         [](Book &book, Sheet &) {
             book.of_add_worksheet()->of_activate();
             book.of_add_worksheet()->of_repeat_rows(0, 1);
         },
         {u"3d: 00 00 00 00 bc 25 72 15 38 00 01 00 00 00 01 00 58 02"_s, u"1ae: 03 00 01 04"_s,
          u"17: 03 00 00 00 02 00 02 00 00 00 01 00 01 00 00 00 00 00 00 00"_s,
          u"18: 20 00 00 01 0b 00 02 00 03 00 00 00 00 00 00 07 3b 00 00 00 00 01 00 00 00 ff 00"_s}},
        {"what is printed, and titles on every page",
         [](Book &, Sheet &sheet) {
             sheet.of_set_print_area(1, 2, 3, 4);
             sheet.of_repeat_rows(0, 1);
             sheet.of_repeat_columns(2, 3);
         },
         {u"18: 20 00 00 01 0b 00 00 00 01 00 00 00 00 00 00 06 3b 00 00 01 00 03 00 02 00 04 00"_s,
          u"18: 20 00 00 01 1a 00 00 00 01 00 00 00 00 00 00 07 29 17 00 3b 00 00 00 00 ff ff 02 00 03 00 "
          u"3b 00 00 00 00 01 00 00 00 ff 00 10"_s}},
        {"rows keep what a later call leaves out",
         [&](Book &, Sheet &sheet) {
             sheet.of_set_row_height(4, 15);
             sheet.of_set_row_hidden(4, true);
             sheet.of_set_row_format(4, percent);
             sheet.of_set_row_hidden(4, false);
             sheet.of_set_row_height(5, 12.3);
             sheet.of_set_row_height(6, 5000);
         },
         {u"208: 04 00 00 00 00 00 2c 01 00 00 00 00 c0 01 11 00"_s,
          u"208: 05 00 00 00 00 00 f5 00 00 00 00 00 40 01 0f 00"_s,
          u"208: 06 00 00 00 00 00 fe 1f 00 00 00 00 40 01 0f 00"_s}},
        {"columns are as they were set last",
         [&](Book &, Sheet &sheet) {
             sheet.of_set_column(3, 5, 10, nullptr, {});
             sheet.of_set_column_width(4, 0.5);
             sheet.of_set_column_width(0, 20.5);
             sheet.of_set_column_format(0, percent);
             sheet.of_set_column_hidden(300, true);
             sheet.of_set_column_hidden(255, true);
         },
         {u"55: 08 00"_s, u"7d: ff 00 ff 00 b8 08 0f 00 01 00 00"_s, u"7d: 05 00 05 00 b8 0a 0f 00 00 00 00"_s,
          u"7d: 04 00 04 00 e6 00 0f 00 00 00 00"_s, u"7d: 03 00 03 00 b8 0a 0f 00 00 00 00"_s,
          u"7d: 00 00 00 00 b8 14 11 00 00 00 00"_s}},
        {"pages",
         [](Book &, Sheet &sheet) {
             for (int row : {20, 5, 20, 0, 12})
                 sheet.of_add_page_break(row);
             sheet.of_add_vpage_break(3);
             sheet.of_set_landscape();
             sheet.of_set_paper(8);
             sheet.of_fit_to_pages(1, 3);
             sheet.of_set_margins_lr(0.5);
             sheet.of_set_hcenter();
             sheet.of_set_header(u"页"_s, 0.25);
         },
         {u"81: c1 05"_s, u"1b: 03 00 05 00 00 00 ff 00 0c 00 00 00 ff 00 14 00 00 00 ff 00"_s,
          u"1a: 01 00 03 00 00 00 ff ff"_s, u"14: 01 00 01 75 98"_s, u"83: 01 00"_s, u"84: 00 00"_s,
          u"26: 00 00 00 00 00 00 e0 3f"_s, u"27: 00 00 00 00 00 00 e0 3f"_s,
          u"a1: 08 00 64 00 01 00 01 00 03 00 00 00 58 02 58 02 00 00 00 00 00 00 d0 3f 00 00 00 00 00 00 e0 3f 01 00"_s}},
        {"frozen rows and a password",
         [](Book &, Sheet &sheet) {
             sheet.of_freeze_panes(3, 0, 3, 0);
             sheet.of_set_selection(5, 4, 2, 1);
             sheet.of_set_zoom(150);
             sheet.of_protect(u"password"_s);
         },
         {u"12: 01 00"_s, u"13: af 83"_s, u"23e: be 06 00 00 00 00 40 00 00 00 00 00 00 00 00 00 00 00"_s,
          u"a0: 96 00 64 00"_s, u"41: 00 00 03 00 03 00 00 00 02 00"_s,
          u"1d: 02 05 00 04 00 00 00 01 00 02 00 05 00 01 04"_s}},
    };
    const auto kind = [](const QString &record) { return record.section(u':', 0, 0); };
    for (const auto &[what, set, expected] : cases) {
        SCOPED_TRACE(what);
        const QString path = folder + u"/报表.xls"_s;
        Book book;
        ASSERT_TRUE(book.of_open_file(path));
        set(book, *book.of_add_worksheet());
        ASSERT_TRUE(book.of_close());
        QStringList kinds, found;
        std::ranges::transform(expected, std::back_inserter(kinds), kind);
        for (const QString &record : recordsOf(path))
            if (kinds.contains(kind(record)))
                found << record;
        EXPECT_EQ(found, expected);
    }
}
