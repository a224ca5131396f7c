#include "support/fixture.h"
#include <QTest>
#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

static void connect(const QString &more = {}) { SQLCA.connect(u"DSN=quorvast;UID=admin;PWD=;"_s + more); }

/** Saves documents of five lines and counts them in a register, each document in one transaction. */
static void saveDocuments(int count)
{
    while (count-- > 0) {
        Transaction saving;
        const int last = SQLCA.selectValue<QString>(u"SELECT last_no FROM fph_register"_s).toInt();
        const QString bh = QString::number(last + 1);
        SQLCA.execute(u"INSERT INTO bill_head (bh, types, rq, khmc, account_rec, ready_money) "
                      "VALUES (?, '', '', '', 0, 0)"_s,
                      bh);
        for (int line = 1; line <= 5; ++line)
            SQLCA.execute(u"INSERT INTO ware_sales (bh, idbh, types, rq, spmc, xssl, spsj, xsje, xscb) "
                          "VALUES (?, ?, '', '', '', 0, 0, 0, 0)"_s,
                          bh, line);
        SQLCA.execute(u"UPDATE fph_register SET last_no = ?"_s, bh);
        saving.commit();
    }
}

/** Another process that saves documents. It is a fork, so this process must not be connected when it starts. */
class OtherProgram
{
public:
    explicit OtherProgram(int documents) : process(fork())
    {
        if (process == 0)
            run(documents);
    }
    ~OtherProgram() { end(); }
    OtherProgram(const OtherProgram &) = delete;

    void end()
    {
        if (process > 0)
            kill(process, SIGKILL);
        result();
    }
    int result() // waits for its end and returns its exit status
    {
        int status = 0;
        if (process > 0)
            waitpid(std::exchange(process, 0), &status, 0);
        return status;
    }

private:
    [[noreturn]] static void run(int documents) noexcept
    {
        connect();
        saveDocuments(documents);
        _exit(0);
    }
    pid_t process;
};

/** What several programs do to one database, and what is left when one of them dies. */
struct SharedDatabase : ProgramTest {
    static constexpr int many = 10000; // documents: more than any test waits for

    SharedDatabase() { SQLCA.disconnect(); }

    static int documents() { return SQLCA.selectValue<int>(u"SELECT COUNT(*) FROM bill_head"_s); }
    static void waitForDocuments(int count)
    {
        ASSERT_TRUE(QTest::qWaitFor([&] { return documents() >= count; }, 30000));
    }
    static void expectWholeDocuments()
    {
        EXPECT_EQ(SQLCA.selectValue<QString>(u"PRAGMA integrity_check"_s), u"ok"_s);
        EXPECT_EQ(SQLCA.selectValue<QString>(u"SELECT last_no FROM fph_register"_s).toInt(), documents());
        EXPECT_EQ(SQLCA.selectValue<int>(u"SELECT COUNT(*) FROM ware_sales"_s), 5 * documents());
        EXPECT_EQ(SQLCA.selectValue<int>(u"SELECT COUNT(*) FROM bill_head h "
                                         "WHERE 5 <> (SELECT COUNT(*) FROM ware_sales WHERE bh = h.bh)"_s),
                  0);
    }
};

TEST_F(SharedDatabase, KeepsWholeDocumentsWhenAProgramIsKilled)
{
    int saved = 0;
    for (int round = 0; round < 40; ++round) {
        OtherProgram program(many);
        connect();
        waitForDocuments(saved + 1);
        saved = documents();
        if (round % 2) // so that the killed program was the only one connected
            SQLCA.disconnect();
        usleep(useconds_t(rand() % 5000));
        program.end();
        if (round % 2)
            connect();
        EXPECT_GE(documents(), saved);
        expectWholeDocuments();
        saveDocuments(1);
        saved = documents();
        SQLCA.disconnect();
    }
}

TEST_F(SharedDatabase, ProgramsSaveAtTheSameTime)
{
    OtherProgram first(100), second(100);
    connect();
    saveDocuments(100);
    EXPECT_EQ(first.result(), 0);
    EXPECT_EQ(second.result(), 0);
    EXPECT_EQ(documents(), 300);
    expectWholeDocuments();
}

TEST_F(SharedDatabase, SeveralStatementsReadOneState)
{
    OtherProgram program(many);
    connect();
    waitForDocuments(1);
    for (int i = 0; i < 20; ++i) {
        int before = 0;
        {
            const ConsistentRead reading;
            before = documents();
            usleep(2000);
            EXPECT_EQ(documents(), before);
            expectWholeDocuments();
        }
        waitForDocuments(before + 1); // nobody was kept from saving
    }
}

TEST_F(SharedDatabase, IsCopiedWhileAnotherProgramWrites)
{
    OtherProgram program(many);
    connect();
    std::vector<std::pair<QString, int>> copies;
    for (int i = 1; i <= 5; ++i) {
        waitForDocuments(20 * i);
        copies.emplace_back(folder + u"/it's copy %1.db"_s.arg(i), documents());
        SQLCA.copyTo(copies.back().first);
    }
    program.end();
    for (const auto &[file, atLeast] : copies) {
        SQLCA.disconnect();
        connect(u"Database="_s + file);
        EXPECT_EQ(SQLCA.selectValue<QString>(u"SELECT file FROM pragma_database_list"_s), file);
        EXPECT_GE(documents(), atLeast);
        expectWholeDocuments();
    }
}
