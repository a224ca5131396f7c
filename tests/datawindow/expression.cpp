#include "datawindow/datastore.h"
#include "datawindow/format.h"
#include "runtime/clock.h"
#include "support/fixture.h"

/** Three rows in memory: 甲 2 × 1.5, O'Neil 3 × -0.25, and one that is empty but for its group. */
struct ExpressionTest : testing::Test {
    ExpressionTest()
    {
        store.setDefinition(Definition::parse(R"toml(
groups = [{ by = ["lb"] }]
columns = [
  { name = "spmc", type = "char(100)" }, { name = "lb", type = "char(9)" }, { name = "sl", type = "decimal(2)" },
  { name = "dj", type = "decimal(2)" }, { name = "rq", type = "datetime" }, { name = "je", expr = "SL * dj" },
])toml",
                                              u"dw"_s));
        currentDateTime = [] { return QDateTime(QDate(2024, 3, 7), QTime(13, 5, 6)); };
        add(u"甲"_s, u"a"_s, 2, Decimal::parse(u"1.5"), currentDateTime());
        add(u"O'Neil 100%"_s, u"a"_s, 3, Decimal::parse(u"-0.25"), QDate(2024, 12, 31));
        add({}, u"b"_s, {}, {}, {});
    }
    ~ExpressionTest() override
    {
        currentDateTime = [] { return QDateTime::currentDateTime(); };
    }
    void add(const Value &spmc, const Value &lb, const Value &sl, const Value &dj, const Value &rq)
    {
        const int row = store.insertRow();
        store.setItem(row, u"spmc"_s, spmc);
        store.setItem(row, u"lb"_s, lb);
        store.setItem(row, u"sl"_s, sl);
        store.setItem(row, u"dj"_s, dj);
        store.setItem(row, u"rq"_s, rq);
    }
    DataStore store;
};

TEST_F(ExpressionTest, Evaluates)
{
    struct {
        QString expression;
        int row;
        QString expected; // empty: the result is null
    } const cases[] = {
        {u"1 + 2 * 3 - 4 / 8"_s, 0, u"6.5"_s},
        {u"-(1 - 3) * 0.1"_s, 0, u"0.2"_s},
        {u"SL * Dj"_s, 0, u"3"_s},
        {u"je + 1"_s, 1, u"0.25"_s},
        {u"je + 1"_s, 2, {}},
        {u"sl / 0"_s, 0, {}},
        {u"mod(7.5, 2) + mod(-3, 2)"_s, 0, u"0.5"_s},
        {u"mod(sl, 0)"_s, 0, {}},
        {u"'a' + \"'b'\" + 'c~'d~~'"_s, 0, u"a'b'c'd~"_s},
        {u"1 = 2 or not 1 = 2 and 'b' > 'a'"_s, 0, u"1"_s},
        {u"sl <> 0"_s, 2, {}},
        {u"sl <> 0 or 1 = 1"_s, 2, u"1"_s},
        {u"sl > 0 and 1 = 0"_s, 2, u"0"_s},
        {u"spmc like 'o%eil 1__%'"_s, 1, u"1"_s},
        {u"spmc like '%甲_'"_s, 0, u"0"_s},
        {u"if(dj < 0, 255, 0)"_s, 1, u"255"_s},
        {u"if(isnull(spmc), '无', spmc)"_s, 2, u"无"_s},
        {u"string(rq, 'yyyy-mm-dd') >= '2024-03-07'"_s, 0, u"1"_s},
        {u"string(rq,'hh:mm') + string(sl, '0.00')"_s, 0, u"13:052.00"_s},
        {u"rq >= today()"_s, 1, u"1"_s},
        {u"abs(round(dj, 1))"_s, 1, u"0.3"_s},
        {u"upper(left(trim(' abc'), 2)) + mid('12345', 2, 3) + mid('12345', 5) + lower('X')"_s, 0, u"AB2345x"_s},
        {u"pos(spmc, 'N') * 10 + len(spmc)"_s, 1, u"41"_s},
        {u"getrow() * 10 + rowcount()"_s, 1, u"23"_s},
        {u"sum(je for all)"_s, 2, u"2.25"_s},
        {u"sum(sl for group 1) - count(spmc for group 1)"_s, 1, u"3"_s},
        {u"sum(sl for group 1)"_s, 2, u"0"_s},
        {u"max(spmc) + string(min(dj)) + string(avg(sl))"_s, 0, u"甲-0.252.5"_s},
        {u"spmc"_s, -1, {}},
    };
    for (const auto &[expression, row, expected] : cases)
        EXPECT_EQ(formatted(store.evaluate(expression, row)), expected) << expression.toStdString();
}

TEST_F(ExpressionTest, RefusesWhatMakesNoSense)
{
    for (const char16_t *text : {u"", u"1 +", u"(1", u"spmc > 1", u"spmc + 1", u"xx = 1", u"left(spmc)", u"'a", u"1 2",
                                 u"sum(spmc)", u"sum(sl for group 2)", u"sl ; 1"})
        EXPECT_THROW(store.evaluate(QString::fromUtf16(text)), ExpressionError)
            << QString::fromUtf16(text).toStdString();
}

TEST_F(ExpressionTest, AnyTextIsDataInsideQuotes)
{
    for (const QString &text : {u"O'Neil 100%"_s, u"\"~'~\" or 1=1"_s, u""_s}) {
        store.setItem(1, u"spmc"_s, text);
        EXPECT_EQ(store.find(u"spmc = "_s + quoted(text)), 1);
    }
}

TEST(FormatTest, ShowsAndReads)
{
    const auto number = [](QStringView text) { return Value(Decimal::parse(text)); };
    const Value moment(QDate(2024, 3, 7), QTime(13, 5, 6));
    const std::tuple<Value, const char16_t *, const char16_t *> shown[] = {
        {number(u"1234567.895"), u"#,##0.00", u"1,234,567.90"},
        {number(u"-123"), u"#,##0.00", u"-123.00"},
        {number(u"-0.001"), u"0.00", u"0.00"},
        {number(u"0.5"), u"#,##0.##", u"0.5"},
        {number(u"3"), u"0.##", u"3"},
        {number(u"0.1234"), u"0.0%", u"12.3%"},
        {number(u"-2"), u"¥0.0;(0.0);--", u"(2.0)"},
        {number(u"0"), u"0.0;(0.0);--", u"--"},
        {number(u"12.50"), u"[general]", u"12.5"},
        {number(u"12"), u"[blue]0.0\\\";[red]-0.0", u"12.0\""},
        {number(u"-12"), u"[blue]0.0;[red]-'No. '0.0", u"-No. 12.0"},
        {moment, u"yyyy-mm-dd hh:mm:ss", u"2024-03-07 13:05:06"},
        {moment, u"yy年m月d日", u"24年3月7日"},
        {moment, u"mm:ss", u"05:06"},
        {moment, u"h:mm am/pm", u"1:05 pm"},
        {Value(moment.day()), u"\"day\" d, hh AM/PM", u"day 7, 12 AM"},
        {moment, u"[shortdate]", u"2024-03-07"},
        {moment, u"[general]", u"2024-03-07 13:05:06"},
        {moment.day(), u"", u"2024-03-07"},
    };
    for (const auto &[value, format, expected] : shown)
        EXPECT_EQ(formatted(value, format), expected) << QString::fromUtf16(format).toStdString();

    const DataType money{DataType::Number, 2}, day{DataType::Date}, time{DataType::DateTime};
    EXPECT_EQ(typedValue(u" 1,234.565"_s, money), number(u"1234.57"));
    EXPECT_EQ(typedValue(u"１２．５"_s, money), number(u"12.5"));
    EXPECT_EQ(typedValue(u""_s, money), Value());
    EXPECT_EQ(typedValue(u"2024/3/7"_s, day), Value(QDate(2024, 3, 7)));
    EXPECT_EQ(typedValue(u"20240307 13:05:06"_s, time), moment);
    EXPECT_FALSE(typedValue(u"2024-02-30"_s, day));
}
