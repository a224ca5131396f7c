#include "trading/f_fph.h"
#include "runtime/clock.h"
#include "support/fixture.h"

struct DocumentNumbers : ProgramTest {
    DocumentNumbers()
    {
        currentDateTime = [this] { return QDateTime(day, QTime(12, 0)); };
    }
    QDate day = QDate(2024, 3, 7);
};

TEST_F(DocumentNumbers, CountUpWithinADay)
{
    struct {
        QString lastNumber, lastDay, next;
    } const cases[] = {
        {u"0000"_s, u"00000000"_s, u"20240307-0001"_s}, {u"0512"_s, u"20240306"_s, u"20240307-0001"_s},
        {u"9999"_s, u"20240306"_s, u"20240307-0001"_s}, {u"0001"_s, u"20240307"_s, u"20240307-0002"_s},
        {u"0999"_s, u"20240307"_s, u"20240307-1000"_s}, {u"9998"_s, u"20240307"_s, u"20240307-9999"_s},
    };
    for (const auto &[lastNumber, lastDay, next] : cases) {
        sql(u"UPDATE fph_register SET last_no = ?, last_day = ?"_s, lastNumber, lastDay);
        EXPECT_EQ(f_fph(), next);
    }
    EXPECT_THAT(messages, testing::IsEmpty());

    for (int call = 0; call < 2; ++call) {
        EXPECT_EQ(f_fph_rq(), u"full"_s);
        EXPECT_EQ(takeTexts(), QStringList(u"当日开票单号超出设定范围!"_s));
    }
    day = day.addDays(1);
    EXPECT_EQ(f_fph(), u"20240308-0001"_s);
    EXPECT_EQ(f_fph_rq(), u"20240308-0002"_s);
}
