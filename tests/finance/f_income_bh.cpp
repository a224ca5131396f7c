#include "finance/f_income_bh.h"
#include "support/fixture.h"

TEST_F(ProgramTest, ProductNumbersCountUpUntilNoneIsLeft)
{
    EXPECT_EQ(f_income_bh(), u"0000000001"_s);
    sql(u"UPDATE spbh_register SET spbh = '0999999999'"_s);
    EXPECT_EQ(f_income_bh(), u"1000000000"_s);
    sql(u"UPDATE spbh_register SET spbh = '9999999998'"_s);
    EXPECT_EQ(f_income_bh(), u"9999999999"_s);
    EXPECT_EQ(f_income_bh(), u"full"_s);
    EXPECT_EQ(takeTexts(), QStringList(u"商品编号超出定义范围!"_s));
}
