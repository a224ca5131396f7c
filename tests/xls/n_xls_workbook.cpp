#include "xls/n_xls_workbook.h"
#include "support/fixture.h"
#include "xls/n_dwr_colors.h"
#include <csignal>
#include <sys/resource.h>

struct WorkbookTest : ProgramTest {
    const QString path = folder + u"/报表.xls"_s;
    n_xls_workbook workbook;

    void SetUp() override
    {
        QFile old(path);
        ASSERT_TRUE(old.open(QIODevice::WriteOnly));
        old.write("old");
    }
    QByteArray content() const
    {
        QFile file(path);
        return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
    }
    QStringList files() const { return QDir(folder).entryList(QDir::Files); }
};

TEST_F(WorkbookTest, AFullDiskLeavesTheOldFile)
{
    ASSERT_TRUE(workbook.of_open_file(path));
    workbook.of_add_worksheet()->of_get_cell(1, 1).setValue(u"x"_s.repeated(30000));

    std::signal(SIGXFSZ, SIG_IGN);
    rlimit usual;
    getrlimit(RLIMIT_FSIZE, &usual);
    const rlimit full = {20000, usual.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    EXPECT_FALSE(workbook.of_close());
    setrlimit(RLIMIT_FSIZE, &usual);

    EXPECT_FALSE(workbook.of_close());
    EXPECT_EQ(content(), "old");
    EXPECT_EQ(files(), QStringList{u"报表.xls"_s});
}

TEST_F(WorkbookTest, AnAbandonedWorkbookLeavesTheOldFile)
{
    {
        n_xls_workbook abandoned;
        ASSERT_TRUE(abandoned.of_open_file(path));
        abandoned.of_add_worksheet();
    }
    EXPECT_EQ(content(), "old");
    EXPECT_EQ(files(), QStringList{u"报表.xls"_s});
}

TEST_F(WorkbookTest, SaysWhyThereWillBeNoFile)
{
    EXPECT_FALSE(workbook.of_open_file({}));
    EXPECT_FALSE(workbook.of_open_file(folder + u"/nowhere/x.xls"_s));
    EXPECT_TRUE(workbook.of_close());
    QDir(folder).mkdir(u"gone"_s);
    EXPECT_TRUE(workbook.of_open_file(folder + u"/gone/x.xls"_s));
    EXPECT_FALSE(workbook.of_open_file(path));
    EXPECT_EQ(takeTexts(), QStringList({u"必须指定文件名称!"_s, u"可能其它程序正在打开该文件!\r\n打开文件失败!"_s,
                                        u"当前文件还没有被保存!"_s}));
    QDir(folder + u"/gone"_s).removeRecursively();
    EXPECT_FALSE(workbook.of_close());
}

TEST_F(WorkbookTest, SheetNames)
{
    const QString tooLong = u"Length of Worksheet name must be less then 31 symbols"_s,
                  invalid = u"Invalid worksheet name"_s, duplicate = u"Duplicate worksheet name"_s;
    const struct {
        QString name, message;
    } cases[] = {
        {u""_s, {}},
        {u"  "_s, {}},
        {u"sheet1"_s, duplicate},
        {u"誠"_s.repeated(31), {}},
        {u"Sheet6"_s, {}},
        {u"a[b"_s, invalid},
        {u"誠"_s.repeated(32), tooLong},
        {u"'a"_s, invalid},
        {u"it's"_s, {}},
        {u""_s, duplicate},
        {u"a:b"_s, invalid},
    };
    for (const auto &[name, message] : cases) {
        EXPECT_EQ(workbook.of_add_named_worksheet(name) != nullptr, message.isEmpty()) << name.toStdString();
        EXPECT_EQ(takeTexts().join(u' '), message) << name.toStdString();
    }
}

TEST_F(WorkbookTest, ColorsTakeThePaletteFromItsEnd)
{
    n_dwr_colors colors(workbook);
    const auto index = [&colors](int color) { return colors.of_get_color_index(n_dwr_colors::of_to_rgb(color)); };
    EXPECT_EQ(index(0x123456), 63);
    EXPECT_EQ(workbook.colors().back(), 0x123456);
    for (int color = 1; color <= 50; ++color)
        EXPECT_EQ(index(color * 0x040201), 63 - color);
    EXPECT_EQ(index(0x123456), 63);
    EXPECT_EQ(index(0x123455), 63); // no place is left: the most similar one
    EXPECT_EQ(index(0x0000FE), 10);
    for (const auto &[color, fixed] :
         {std::pair(0, 8), {0xFFFFFF, 9}, {0xFF, 10}, {0xFF00, 11}, {0xFF0000, 12}, {0x20000000, 65}, {0x8000005, 9}})
        EXPECT_EQ(index(color), fixed);
    EXPECT_EQ(workbook.of_set_custom_color(64, 0, 0, 0), -1);
    EXPECT_EQ(takeTexts(), QStringList{u"Color index 64 outside range: 8 <= index <= 64"_s});
}

TEST_F(WorkbookTest, TakesPlainBitmapsOnly)
{
    QImage image(3, 2, QImage::Format_RGB888);
    image.fill(Qt::red);
    const QString file = folder + u"/x.bmp"_s;
    ASSERT_TRUE(image.save(file));
    n_xls_worksheet &sheet = *workbook.of_add_worksheet();
    EXPECT_TRUE(sheet.of_insert_bitmap(0, 0, file));

    QFile stored(file);
    ASSERT_TRUE(stored.open(QIODevice::ReadWrite));
    const QByteArray plain = stored.readAll();
    const struct {
        int at;
        char byte;
        QString message;
    } cases[] = {
        {0, 'b', u" doesn't appear to to be a valid bitmap image"_s},
        {25, '\xFF', u" doesn't appear to to be a valid bitmap image"_s}, // a negative height
        {20, 1, u": largest image width supported is 65535"_s},
        {28, 32, u" isn't a 24bit true color bitmap"_s},
        {26, 2, u": only 1 plane supported in bitmap image"_s},
        {30, 1, u": compression not supported in bitmap image"_s},
    };
    for (const auto &[at, byte, message] : cases) {
        stored.seek(0);
        stored.write(QByteArray(plain).replace(at, 1, &byte, 1));
        stored.flush();
        EXPECT_FALSE(sheet.of_insert_bitmap(0, 0, file));
        EXPECT_EQ(takeTexts(), QStringList{file + message});
    }
    stored.resize(54);
    EXPECT_FALSE(sheet.of_insert_bitmap(0, 0, file));
    EXPECT_FALSE(sheet.of_insert_bitmap(0, 0, u"nowhere"_s));
    EXPECT_EQ(takeTexts(), QStringList({file + u" doesn't contain enough data"_s, u"Couldn't open nowhere"_s}));
}
