#include "support/fixture.h"

struct SqlcaTest : ProgramTest {
    int operators() { return SQLCA.selectValue<int>(u"SELECT COUNT(*) FROM emp"_s); }
    void addOperator(const QString &name)
    {
        SQLCA.execute(u"INSERT INTO emp (empid, empname) VALUES (?, ?)"_s, name, name);
    }
};

TEST_F(SqlcaTest, KeepsWhatIsCommittedAndNothingElse)
{
    {
        Transaction abandoned;
        addOperator(u"甲"_s);
        EXPECT_EQ(operators(), 2);
    }
    EXPECT_EQ(operators(), 1);
    EXPECT_THROW(
        {
            Transaction failing;
            addOperator(u"甲"_s);
            addOperator(u"甲"_s);
            failing.commit();
        },
        SqlError);
    EXPECT_EQ(operators(), 1);
    Transaction saving;
    addOperator(u"甲"_s);
    saving.commit();
    EXPECT_EQ(operators(), 2);
    EXPECT_THROW(addOperator(u"乙"_s), std::logic_error); // nothing is written outside a transaction
    // This begins like a query, but writes.
    EXPECT_THROW(Statement(u"WITH a AS (SELECT 1) DELETE FROM emp"_s), std::logic_error);
}

TEST_F(SqlcaTest, ValuesComeBackAsTheyWere)
{
    const QString text = u"O'Neil \"100%\" 龘𠮷 "_s + QString(9000, u'长');
    const QDateTime moment(QDate(2024, 2, 29), QTime(23, 59, 58));
    Transaction saving;
    SQLCA.execute(
        u"INSERT INTO cash_bill (bh, types, rq, khmc, account_rec, ready_money, demo) VALUES (?, '', ?, ?, ?, ?, ?)"_s,
        u"1", moment, text, *Decimal::parse(u"1234567890.12"), std::optional<Decimal>(), QString());
    saving.commit();
    auto [rq, khmc, total, money, demo] =
        SQLCA
            .selectOne<QDateTime, QString, Decimal, std::optional<Decimal>, QString>(
                u"SELECT rq, khmc, account_rec, ready_money, demo FROM cash_bill WHERE khmc = ?"_s, text)
            .value();
    EXPECT_EQ(rq, moment);
    EXPECT_EQ(khmc, text);
    EXPECT_EQ(total.toString(), u"1234567890.12");
    EXPECT_FALSE(money);
    EXPECT_TRUE(demo.isNull());
}
