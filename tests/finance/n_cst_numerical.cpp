#include "finance/n_cst_numerical.h"
#include "support/fixture.h"

TEST(n_cst_numerical, ConvertsDigits)
{
    using n = n_cst_numerical;
    struct {
        QString digits;
        int notation;
        n::Number number;
    } const cases[] = {
        {u"1011"_s, n::Binary, 11},
        {u"10a1"_s, n::Binary, 2},
        {u"x1"_s, n::Binary, 0},
        {u"1"_s + QString(32, u'0'), n::Binary, 0},
        {u"ff"_s, n::Hexadecimal, 255},
        {u"FF"_s, n::Hexadecimal, 255},
        {u"1G"_s, n::Hexadecimal, 1},
        {u"0x1A"_s, n::Hexadecimal, 0},
        {u"100000001"_s, n::Hexadecimal, 1},
        {u"1"_s, 2, {}},
        {u"1"_s, -1, {}},
        {u""_s, n::Binary, {}},
    };
    for (const auto &[digits, notation, number] : cases)
        EXPECT_EQ(n::of_todec(digits, notation), number) << digits.toStdString();
    EXPECT_EQ(n::of_todec(u"1"_s, {}), std::nullopt);
    EXPECT_EQ(n::of_dectohex(4294967295), u"ffffffff"_s);
    EXPECT_EQ(n::of_dectobin(0), u"0"_s);
    EXPECT_TRUE(n::of_dectobin({}).isNull());
    EXPECT_EQ(n::of_bintohex(u"11111111"_s), u"ff"_s);
    EXPECT_EQ(n::of_hextobin(u"A"_s), u"1010"_s);
    EXPECT_TRUE(n::of_hextobin(u""_s).isNull());
    EXPECT_EQ(n::of_bitand(12, 10), 8);
    EXPECT_EQ(n::of_bitor(12, 10), 14);
    EXPECT_EQ(n::of_bitxor(12, 10), 6);
    EXPECT_EQ(n::of_bitnot(0), 4294967295);
    EXPECT_EQ(n::of_bitand(12, {}), std::nullopt);
}
