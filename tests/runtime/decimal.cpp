#include "support/fixture.h"

static Decimal d(QStringView text) { return Decimal::parse(text).value(); }

TEST(DecimalTest, ReadsAndWrites)
{
    const std::pair<const char16_t *, const char16_t *> cases[] = {
        {u"28.60", u"28.6"},
        {u" -3 ", u"-3"},
        {u"+.5", u"0.5"},
        {u"-0.0", u"0"},
        {u"1e-3", u"0.001"},
        {u"1.5E3", u"1500"},
        {u"0.1234567890123456789", u"0.123456789012345679"},
        {u"9999999999999999999999.99", u"9999999999999999999999.99"},
    };
    for (const auto &[text, expected] : cases)
        EXPECT_EQ(d(text).toString(), expected);
    for (const char16_t *text : {u"", u"-", u".", u"1.2.3", u"1,5", u"12a", u"0x1", u"1e", u"nan", u"1e99"})
        EXPECT_FALSE(Decimal::parse(QStringView(text))) << QString::fromUtf16(text).toStdString();
    EXPECT_EQ(d(u"2.5").toString(2), u"2.50");
    EXPECT_EQ(d(u"-0.004").toString(2), u"0.00");
    EXPECT_EQ(d(u"1234567890.12").toDouble(), 1234567890.12);
    EXPECT_EQ(d(u"-7.9").toInteger(), -7);
}

TEST(DecimalTest, CalculatesExactly)
{
    const std::tuple<Decimal, const char16_t *> cases[] = {
        {d(u"0.1") + d(u"0.2"), u"0.3"},
        {d(u"1.005") * 100, u"100.5"},
        {d(u"1") / 3, u"0.333333333333333333"},
        {d(u"2") / -3, u"-0.666666666666666667"},
        {d(u"100") / d(u"0.25"), u"400"},
        {d(u"1.005").rounded(2), u"1.01"},
        {d(u"-2.5").rounded(0), u"-3"},
        {d(u"1250.5").rounded(-2), u"1300"},
        {d(u"60000000000000000.5").rounded(-18), u"0"},
        {d(u"1250.5").rounded(-99), u"0"},
        {d(u"-2.45").abs().rounded(1), u"2.5"},
        {d(u"123456789012345678") * d(u"0.000000000000000001"), u"0.123456789012345678"},
        {d(u"99999999999999999999") * d(u"0.123456789012345678"), u"12345678901234567799.876543210987654"},
    };
    for (const auto &[result, expected] : cases)
        EXPECT_EQ(result.toString(), expected);
    EXPECT_LT(d(u"-1.5"), d(u"-1.25"));
    EXPECT_GT(d(u"10"), d(u"9.99"));
    EXPECT_EQ(d(u"28.60"), d(u"28.6"));
    EXPECT_THROW(d(u"99999999999999999999") * d(u"99999999999999999999"), std::overflow_error);
}
