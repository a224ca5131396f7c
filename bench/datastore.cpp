#include "datawindow/datastore.h"
#include "compare.h"
#include "support/fixture.h"
#include <malloc.h>
#include <sql.h>
#include <sqlext.h>

/** A database with 100,000 sales lines, and a list that shows six of their columns. */
struct Books : ProgramTest {
    Books()
    {
        Transaction filling;
        SQLCA.execute(
            u"INSERT INTO ware_sales (bh, idbh, types, rq, spmc, xssl, spsj, xsje, xscb) "
            "WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 100000) "
            "SELECT printf('20240307-%04d', i / 10), i, '销售', datetime('2024-01-01', (i / 300) || ' days'), "
            "'商品名称' || (i * 7919 % 5000), i % 50, i % 997 * 0.25, i % 50 * (i % 997) * 0.25, 1.5 FROM n"_s);
        filling.commit();
        list = Definition::parse(R"toml(
select  = "SELECT bh, rq, spmc, xssl, spsj, xsje FROM ware_sales"
columns = [
  { name = "bh", type = "char(20)" }, { name = "rq", type = "datetime" }, { name = "spmc", type = "char(100)" },
  { name = "xssl", type = "decimal(2)" }, { name = "spsj", type = "decimal(2)" }, { name = "xsje", type = "decimal(2)" },
])toml",
                                 u"dw"_s);
        store.setDefinition(list);
        store.retrieve();
    }
    void TestBody() override {}
    Definition list;
    DataStore store;
};
static Books *books;

/** Fetches the rows of Books::list with the ODBC driver alone. */
static void fetchBare()
{
    SQLHANDLE environment, connection, statement;
    SQLAllocHandle(SQL_HANDLE_ENV, nullptr, &environment);
    SQLSetEnvAttr(environment, SQL_ATTR_ODBC_VERSION, reinterpret_cast<SQLPOINTER>(SQL_OV_ODBC3), 0);
    SQLAllocHandle(SQL_HANDLE_DBC, environment, &connection);
    const auto text = [](const char *text) { return reinterpret_cast<SQLCHAR *>(const_cast<char *>(text)); };
    SQLDriverConnect(connection, nullptr, text("DSN=quorvast"), SQL_NTS, nullptr, 0, nullptr, SQL_DRIVER_NOPROMPT);
    SQLAllocHandle(SQL_HANDLE_STMT, connection, &statement);
    SQLExecDirect(statement, text(books->list.select.toUtf8().constData()), SQL_NTS);
    char cells[6][256];
    SQLLEN lengths[6];
    for (SQLUSMALLINT i = 0; i < 6; ++i)
        SQLBindCol(statement, i + 1, SQL_C_CHAR, cells[i], 256, &lengths[i]);
    int rows = 0;
    while (SQL_SUCCEEDED(SQLFetch(statement)))
        ++rows;
    if (rows != 100000)
        throw std::logic_error("rows are missing");
    SQLFreeHandle(SQL_HANDLE_STMT, statement);
    SQLDisconnect(connection);
    SQLFreeHandle(SQL_HANDLE_DBC, connection);
    SQLFreeHandle(SQL_HANDLE_ENV, environment);
}

static void retrieve()
{
    DataStore store;
    store.setDefinition(books->list);
    store.retrieve();
}

static DataStore &store() { return books->store; }

const struct {
    const char *name;
    double most;
    void (*work)(), (*reference)();
} comparisons[] = {
    {"retrieve / bare fetch", 2.5, retrieve, fetchBare},
    {"select / bare fetch", 1.5,
     [] { SQLCA.select<QString, QDate, QString, Decimal, Decimal, Decimal>(books->list.select); }, fetchBare},
    {"find / retrieve", 0.04, [] { store().find(u"spmc like '%没有%'"_s); }, retrieve},
    {"sum / retrieve", 0.05,
     [] {
         static int pieces = 0;
         store().setItem(0, u"xssl"_s, ++pieces); // a changed row, or the sum would come from the cache
         store().evaluate(u"sum(xssl * spsj - xsje)"_s);
     },
     retrieve},
    {"filter / retrieve", 0.05, [] { store().filter(u"spmc = '商品名称7' or xsje > 1000"_s); }, retrieve},
    {"filter by day / retrieve", 0.1, [] { store().filter(u"string(rq, 'yyyy-mm-dd') >= '2024-01-01'"_s); }, retrieve},
    {"sort by number / retrieve", 0.08, [] { store().sort(u"xsje D"_s); }, retrieve},
    {"sort by text / retrieve", 0.25, [] { store().sort(u"spmc"_s); }, retrieve},
};

int main(int argc, char **argv)
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("TZ", "Asia/Shanghai");
    QApplication application(argc, argv);
    benchmark::Initialize(&argc, argv);
    const size_t before = mallinfo2().uordblks + mallinfo2().hblkhd;
    Books opened;
    books = &opened;
    std::printf("memory: %zu bytes a row (under 400)\n", (mallinfo2().uordblks + mallinfo2().hblkhd - before) / 100000);

    for (const auto &[name, most, work, reference] : comparisons)
        compare(name, most, work, reference);
    benchmark::RunSpecifiedBenchmarks();
}
