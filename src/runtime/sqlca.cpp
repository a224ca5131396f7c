#include "runtime/sqlca.h"
#include <QFile>
#include <QScopeGuard>
#include <array>
#include <odbcinst.h>
#include <sql.h>
#include <sqlext.h>

using namespace Qt::StringLiterals;

Sqlca SQLCA;

namespace
{
/** Returns the database file that the program's ODBC data source names. */
QString databaseFile()
{
    std::array<char, 4096> file{};
    SQLGetPrivateProfileString("quorvast", "Database", "", file.data(), file.size(), "odbc.ini");
    return QFile::decodeName(file.data());
}

/** Throws the last error of an ODBC handle: as an Obstacle with a Chinese text if the operator can deal with it,
 * otherwise as an SqlError with the driver's text. */
[[noreturn]] void fail(SQLSMALLINT kind, SQLHANDLE handle)
{
    constexpr SQLINTEGER busy = 5, full = 13, cannotOpen = 14;
    std::array<SQLCHAR, 6> state{};
    std::array<SQLCHAR, 1024> text{};
    SQLINTEGER code = 0;
    SQLGetDiagRec(kind, handle, 1, state.data(), &code, text.data(), text.size(), nullptr);
    if (code == busy)
        throw Obstacle(u"数据库正被另一个程序占用，请稍后再试：\r"_s + databaseFile());
    if (code == full)
        throw Obstacle(u"磁盘空间已满，数据库无法写入：\r"_s + databaseFile());
    if (code == cannotOpen && kind == SQL_HANDLE_DBC)
        throw Obstacle(u"找不到数据库文件，或没有打开它的权限：\r"_s + databaseFile());
    if (std::string_view(reinterpret_cast<const char *>(state.data())) == "IM002") // no data source
        throw Obstacle(u"还没有建立数据库，请先运行 quorvast-setup。"_s);
    throw SqlError(QString::fromUtf8(reinterpret_cast<const char *>(text.data())));
}

void check(SQLRETURN result, SQLSMALLINT kind, SQLHANDLE handle)
{
    if (!SQL_SUCCEEDED(result) && result != SQL_NO_DATA) // no data: a statement that changed no row
        fail(kind, handle);
}

SQLCHAR *bytes(const QByteArray &text) { return reinterpret_cast<SQLCHAR *>(const_cast<char *>(text.data())); }

/** Reads the database's dates: "2024-03-07 13:05:06.000" or "2024-03-07". */
Value momentOf(std::string_view text)
{
    auto number = [&](size_t from, size_t count) {
        int value = 0;
        for (char c : text.substr(std::min(from, text.size()), count))
            value = value * 10 + (c - '0');
        return value;
    };
    return {QDate(number(0, 4), number(5, 2), number(8, 2)), QTime(number(11, 2), number(14, 2), number(17, 2))};
}
} // namespace

void Sqlca::connect(const QString &connectText)
{
    SQLAllocHandle(SQL_HANDLE_ENV, SQL_NULL_HANDLE, &environment);
    SQLSetEnvAttr(environment, SQL_ATTR_ODBC_VERSION, reinterpret_cast<SQLPOINTER>(SQL_OV_ODBC3), 0);
    SQLAllocHandle(SQL_HANDLE_DBC, environment, &connection);
    const QByteArray text = connectText.toUtf8();
    try {
        check(SQLDriverConnect(connection, nullptr, bytes(text), SQL_NTS, nullptr, 0, nullptr, SQL_DRIVER_NOPROMPT),
              SQL_HANDLE_DBC, connection);
    } catch (const SqlError &) {
        disconnect();
        throw;
    }
}

void Sqlca::disconnect()
{
    if (connection) {
        SQLDisconnect(connection);
        SQLFreeHandle(SQL_HANDLE_DBC, connection);
        SQLFreeHandle(SQL_HANDLE_ENV, environment);
    }
    connection = environment = nullptr;
}

struct Statement::State {
    SQLHANDLE handle = nullptr;
    bool reads = false; // true if the statement returns rows
    struct Cell {
        ColumnType type;
        std::array<char, 128> text; // filled by the driver on each fetch; textOf() gets texts that are too long for it
        SQLLEN length;
        std::string last; // the text that value was read from; a row that repeats it keeps value
        Value value;
    };
    std::vector<Cell> row;
    QByteArray whole; // a text too long for Cell::text

    ~State() { SQLFreeHandle(SQL_HANDLE_STMT, handle); }
    std::string_view textOf(size_t column);
};

Statement::Statement(const QString &sql) : state(std::make_unique<State>())
{
    check(SQLAllocHandle(SQL_HANDLE_STMT, SQLCA.connection, &state->handle), SQL_HANDLE_DBC, SQLCA.connection);
    const QByteArray text = sql.toUtf8();
    check(SQLPrepare(state->handle, bytes(text), SQL_NTS), SQL_HANDLE_STMT, state->handle);
    SQLSMALLINT columns = 0;
    check(SQLNumResultCols(state->handle, &columns), SQL_HANDLE_STMT, state->handle);
    state->reads = columns > 0;
    if (!state->reads && sql.trimmed().startsWith("WITH"_L1, Qt::CaseInsensitive))
        throw std::logic_error("the driver would not run this: begin with what it writes, as in INSERT … WITH");
}

Statement::~Statement() = default;
Statement::Statement(Statement &&) noexcept = default;

int Statement::execute(const std::vector<Value> &arguments)
{
    if (!state->reads && !SQLCA.writing)
        throw std::logic_error("a writing statement outside a transaction");

    // The driver reads the arguments from here during SQLExecute(), so they must stay in place until then.
    struct Bound {
        QByteArray text;
        double number;
        SQL_TIMESTAMP_STRUCT moment;
        SQLLEN length;
    };
    std::vector<Bound> bound(arguments.size());
    SQLFreeStmt(state->handle, SQL_CLOSE);
    for (size_t i = 0; i < arguments.size(); ++i) {
        const Value &value = arguments[i];
        Bound &b = bound[i];
        b.length = 0;
        auto bind = [&](SQLSMALLINT from, SQLSMALLINT to, SQLULEN size, SQLSMALLINT digits, SQLPOINTER data) {
            check(SQLBindParameter(state->handle, SQLUSMALLINT(i + 1), SQL_PARAM_INPUT, from, to, size, digits, data, 0,
                                   &b.length),
                  SQL_HANDLE_STMT, state->handle);
        };
        if (value.isNumber()) {
            b.number = value.number()->toDouble();
            bind(SQL_C_DOUBLE, SQL_DOUBLE, 15, 0, &b.number);
        } else if (value.isMoment()) {
            const QDate day = value.day();
            const QTime time = value.time();
            b.moment = {SQLSMALLINT(day.year()),
                        SQLUSMALLINT(day.month()),
                        SQLUSMALLINT(day.day()),
                        SQLUSMALLINT(time.hour()),
                        SQLUSMALLINT(time.minute()),
                        SQLUSMALLINT(time.second()),
                        0};
            bind(SQL_C_TYPE_TIMESTAMP, SQL_TYPE_TIMESTAMP, 23, 3, &b.moment);
        } else {
            b.text = value.text().toUtf8();
            b.length = value.isNull() ? SQL_NULL_DATA : b.text.size();
            bind(SQL_C_CHAR, SQL_VARCHAR, SQLULEN(std::max<qsizetype>(1, b.text.size())), 0, b.text.data());
        }
    }
    check(SQLExecute(state->handle), SQL_HANDLE_STMT, state->handle);
    if (state->reads)
        return 0;
    SQLLEN changed = 0;
    SQLRowCount(state->handle, &changed);
    return int(changed);
}

QStringList Statement::columnNames() const
{
    QStringList names;
    SQLSMALLINT count = 0;
    SQLNumResultCols(state->handle, &count);
    for (SQLSMALLINT i = 1; i <= count; ++i) {
        std::array<SQLCHAR, 256> name{};
        SQLDescribeCol(state->handle, SQLUSMALLINT(i), name.data(), name.size(), nullptr, nullptr, nullptr, nullptr,
                       nullptr);
        names << QString::fromUtf8(reinterpret_cast<const char *>(name.data()));
    }
    return names;
}

void Statement::expect(const std::vector<ColumnType> &types)
{
    state->row = std::vector<State::Cell>(types.size());
    for (size_t i = 0; i < types.size(); ++i) {
        State::Cell &cell = state->row[i];
        cell.type = types[i];
        SQLBindCol(state->handle, SQLUSMALLINT(i + 1), SQL_C_CHAR, cell.text.data(), cell.text.size(), &cell.length);
    }
}

std::string_view Statement::State::textOf(size_t column)
{
    const Cell &cell = row[column];
    if (cell.length < SQLLEN(cell.text.size()))
        return {cell.text.data(), size_t(cell.length)};
    whole.resize(cell.length + 1);
    SQLLEN length = 0;
    check(SQLGetData(handle, SQLUSMALLINT(column + 1), SQL_C_CHAR, whole.data(), whole.size(), &length),
          SQL_HANDLE_STMT, handle);
    return {whole.constData(), size_t(length)};
}

bool Statement::fetch()
{
    const SQLRETURN result = SQLFetch(state->handle);
    if (result == SQL_NO_DATA) {
        SQLFreeStmt(state->handle, SQL_CLOSE);
        return false;
    }
    check(result, SQL_HANDLE_STMT, state->handle);
    for (size_t i = 0; i < state->row.size(); ++i) {
        auto &[type, buffer, length, last, value] = state->row[i];
        if (length == SQL_NULL_DATA) {
            value = Value();
            last.clear();
            continue;
        }
        const std::string_view text = state->textOf(i);
        if (text == last && !text.empty()) // last is empty after a null, too
            continue;
        last = text;
        if (type == ColumnType::Text)
            value = QString::fromUtf8(text.data(), qsizetype(text.size()));
        else if (type == ColumnType::Number)
            value = Decimal::parse(QLatin1StringView(text.data(), qsizetype(text.size())));
        else
            value = momentOf(text);
    }
    return true;
}

const Value &Statement::value(int column) const { return state->row[size_t(column)].value; }

void Sqlca::run(const QByteArray &command)
{
    SQLHANDLE statement;
    check(SQLAllocHandle(SQL_HANDLE_STMT, connection, &statement), SQL_HANDLE_DBC, connection);
    const auto released = qScopeGuard([statement] { SQLFreeHandle(SQL_HANDLE_STMT, statement); });
    check(SQLExecDirect(statement, bytes(command), SQL_NTS), SQL_HANDLE_STMT, statement);
}

void Sqlca::copyTo(const QString &file)
{
    // The file name can't be an argument: a writing Statement needs an open Transaction, in which VACUUM fails.
    run(("VACUUM INTO '" + QString(file).replace(u'\'', "''"_L1) + u'\'').toUtf8());
}

ConsistentRead::ConsistentRead() : begins(!SQLCA.writing && !SQLCA.reading)
{
    if (begins) {
        SQLCA.run("BEGIN");
        SQLCA.reading = true;
    }
}

ConsistentRead::~ConsistentRead()
{
    if (!begins)
        return;
    SQLCA.reading = false;
    try {
        SQLCA.run("COMMIT");
    } catch (const SqlError &) {
        // Nothing is lost, since this transaction has only read.
    }
}

Transaction::Transaction()
{
    if (SQLCA.writing || SQLCA.reading)
        throw std::logic_error("a transaction inside another, or inside a ConsistentRead");
    SQLCA.run("BEGIN IMMEDIATE");
    SQLCA.writing = true;
}

void Transaction::commit()
{
    SQLCA.run("COMMIT");
    SQLCA.writing = open = false;
}

Transaction::~Transaction()
{
    if (!open)
        return;
    SQLCA.writing = false;
    try {
        SQLCA.run("ROLLBACK");
    } catch (const SqlError &) {
        // SQLite has already taken back everything by itself, as it does when the disk is full.
    }
}
