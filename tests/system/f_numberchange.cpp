#include "system/f_numberchange.h"
#include "support/fixture.h"

struct AmountInCapitals : ProgramTest {
};

TEST_F(AmountInCapitals, ReadsAsOnDocuments)
{
    const std::pair<QString, QString> cases[] = {
        // clang-format off
        {u"0.00"_s, u"零元整"_s},
        {u"0.004"_s, u"零元整"_s},
        {u"-0.001"_s, u"零元整"_s},
        {u"0.01"_s, u"壹分整"_s},
        {u"0.05"_s, u"伍分整"_s},
        {u"0.5"_s, u"伍角整"_s},
        {u"0.10"_s, u"壹角整"_s},
        {u"0.99"_s, u"玖角玖分整"_s},
        {u"3.04"_s, u"叁元零肆分整"_s},
        {u"10"_s, u"拾元整"_s},
        {u"10.5"_s, u"拾元伍角整"_s},
        {u"15"_s, u"拾伍元整"_s},
        {u"20.30"_s, u"贰拾元叁角整"_s},
        {u"40.40"_s, u"肆拾元肆角整"_s},
        {u"100.5"_s, u"壹佰元伍角整"_s},
        {u"100.05"_s, u"壹佰元零伍分整"_s},
        {u"1001"_s, u"壹仟零壹元整"_s},
        {u"1010"_s, u"壹仟零壹拾元整"_s},
        {u"1100"_s, u"壹仟壹佰元整"_s},
        {u"10000"_s, u"壹万元整"_s},
        {u"100000"_s, u"拾万元整"_s},
        {u"100010"_s, u"拾万零壹拾元整"_s},
        {u"101000"_s, u"拾万壹仟元整"_s},
        {u"110000"_s, u"拾壹万元整"_s},
        {u"1000000"_s, u"壹佰万元整"_s},
        {u"1000010"_s, u"壹佰万零壹拾元整"_s},
        {u"10001000"_s, u"壹仟万壹仟元整"_s},
        {u"100000000"_s, u"壹亿元整"_s},
        {u"100000001"_s, u"壹亿零壹元整"_s},
        {u"100010000"_s, u"壹亿零壹万元整"_s},
        {u"200000005"_s, u"贰亿零伍元整"_s},
        {u"1000000000"_s, u"拾亿元整"_s},
        {u"10000000000"_s, u"壹佰亿元整"_s},
        {u"100000000010"_s, u"壹仟亿零壹拾元整"_s},
        {u"123456789012"_s, u"壹仟贰佰叁拾肆亿伍仟陆佰柒拾捌万玖仟零壹拾贰元整"_s},
        {u"1234567.89"_s, u"壹佰贰拾叁万肆仟伍佰陆拾柒元捌角玖分整"_s},
        {u"2.005"_s, u"贰元零壹分整"_s},
        {u"-2.005"_s, u"负贰元零壹分整"_s},
        {u"-5.5"_s, u"负伍元伍角整"_s},
        {u"-100"_s, u"负壹佰元整"_s},
        {u"-1234.56"_s, u"负壹仟贰佰叁拾肆元伍角陆分整"_s},
        {u"999999999999.99"_s, u"玖仟玖佰玖拾玖亿玖仟玖佰玖拾玖万玖仟玖佰玖拾玖元玖角玖分整"_s},
        {u"abc"_s, u"零元整"_s},
        {u""_s, u"零元整"_s},
        // clang-format on
    };
    for (const auto &[amount, words] : cases)
        EXPECT_EQ(f_numberchange(amount), words) << amount.toStdString();
    EXPECT_THAT(messages, testing::IsEmpty());
    for (const QString &amount : {u"999999999999.995"_s, u"1000000000000"_s, u"-1000000000000"_s}) {
        EXPECT_EQ(f_numberchange(amount), u""_s);
        EXPECT_EQ(takeTexts(), QStringList(u"金额转换时必须小于1万亿!"_s));
    }
}
