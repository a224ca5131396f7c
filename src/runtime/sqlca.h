#pragma once
#include "runtime/value.h"
#include <QStringList>
#include <memory>
#include <stdexcept>
#include <tuple>
#include <vector>

/** Thrown when a statement fails. The text is the driver's. */
class SqlError : public std::runtime_error
{
public:
    explicit SqlError(const QString &text) : std::runtime_error(text.toStdString()) {}
    QString text() const { return QString::fromUtf8(what()); }
};

/** A failure that the operator can deal with, such as a missing database file. The text is written for him. */
class Obstacle : public SqlError
{
    using SqlError::SqlError;
};

/** Thrown when data can't be stored because another user has changed or deleted it since it was read. */
class StaleData : public Obstacle
{
public:
    explicit StaleData(const QString &name = {}) // of the row, if several are stored
        : Obstacle(QStringLiteral("要保存的数据%1已被其他用户修改或删除，请重新打开后再试。")
                       .arg(name.isEmpty() ? name : u'“' + name + u'”'))
    {
    }
};

enum class ColumnType { Text, Number, Moment };

/** A prepared statement on the program's connection. Reading may keep a read transaction open until fetch() has
 * returned false or the statement is destroyed. */
class Statement
{
public:
    explicit Statement(const QString &sql); // with "?" in place of each argument
    ~Statement();
    Statement(Statement &&) noexcept;

    /** Runs the statement and returns the number of changed rows. It can be run again with other arguments. */
    int execute(const std::vector<Value> &arguments = {});

    QStringList columnNames() const;

    /** Sets the types of the result's columns. Must be called before the first fetch(). */
    void expect(const std::vector<ColumnType> &types);
    bool fetch(); // reads the next row; returns false if there is none
    const Value &value(int column) const;

private:
    struct State;
    std::unique_ptr<State> state;
};

/**
 * The program's only connection to its database. Every failure throws SqlError.
 *
 * Statements that read can be run at any time. Statements that write need an open Transaction:
 *
 *     Transaction saving;
 *     SQLCA.execute(u"UPDATE emp SET emppass = ? WHERE empname = ?"_s, hash, name);
 *     saving.commit();
 */
class Sqlca
{
public:
    void connect(const QString &connectText); // an ODBC connection string, such as "DSN=quorvast"
    void disconnect();

    /** Runs a writing statement inside the open Transaction and returns the number of changed rows. */
    template <class... Arguments> int execute(const QString &sql, const Arguments &...arguments)
    {
        return Statement(sql).execute({Value(arguments)...});
    }

    /** Returns all rows: `for (auto &[khmc, total] : SQLCA.select<QString, Decimal>(...))`. Null becomes 0 in a Decimal
     * or an integer; optional<Decimal> keeps it. Where the day is enough, QDate is much faster than QDateTime. */
    template <class... Columns, class... Arguments>
    std::vector<std::tuple<Columns...>> select(const QString &sql, const Arguments &...arguments)
    {
        Statement statement(sql);
        statement.expect({typeOf<Columns>()...});
        statement.execute({Value(arguments)...});
        std::vector<std::tuple<Columns...>> rows;
        while (statement.fetch())
            rows.push_back(row<Columns...>(statement, std::index_sequence_for<Columns...>()));
        return rows;
    }

    /** Returns the only matching row, or nullopt if there is none or more than one. */
    template <class... Columns, class... Arguments>
    std::optional<std::tuple<Columns...>> selectOne(const QString &sql, const Arguments &...arguments)
    {
        auto rows = select<Columns...>(sql, arguments...);
        return rows.size() == 1 ? std::optional(std::move(rows.front())) : std::nullopt;
    }

    /** Returns the value of a query that always has one, such as a count or a sum. */
    template <class Column, class... Arguments> Column selectValue(const QString &sql, const Arguments &...arguments)
    {
        return std::get<0>(select<Column>(sql, arguments...).at(0));
    }

    /** Returns the texts of a single column. */
    template <class... Arguments> QStringList selectTexts(const QString &sql, const Arguments &...arguments)
    {
        QStringList texts;
        for (const auto &[text] : select<QString>(sql, arguments...))
            texts << text;
        return texts;
    }

    /** Returns a number that changes whenever this program or another one writes to the database. */
    qint64 changeCounter()
    {
        return selectValue<qint64>(QStringLiteral("SELECT total_changes() + data_version FROM pragma_data_version"));
    }

    /** Runs a statement that creates or fills a temporary table, view or trigger. It needs no Transaction, since only
     * this connection sees them. */
    void executeTemporary(const QString &sql) { run(sql.toUtf8()); }

    /** Copies the whole database into a new file, even while another program writes. */
    void copyTo(const QString &file);

private:
    friend class Transaction;
    friend class ConsistentRead;
    friend class Statement;

    template <class Column> static constexpr ColumnType typeOf()
    {
        if constexpr (std::is_same_v<Column, QString>)
            return ColumnType::Text;
        else if constexpr (std::is_same_v<Column, QDateTime> || std::is_same_v<Column, QDate>)
            return ColumnType::Moment;
        else
            return ColumnType::Number;
    }
    template <class Column> static Column convert(const Value &value)
    {
        if constexpr (std::is_same_v<Column, QString>)
            return value.text();
        else if constexpr (std::is_same_v<Column, QDateTime>)
            return value.moment();
        else if constexpr (std::is_same_v<Column, QDate>)
            return value.day();
        else if constexpr (std::is_same_v<Column, std::optional<Decimal>>)
            return value.number();
        else if constexpr (std::is_same_v<Column, Decimal>)
            return value.number().value_or(0);
        else
            return static_cast<Column>(value.number().value_or(0).toInteger());
    }
    template <class... Columns, std::size_t... Index>
    static std::tuple<Columns...> row(const Statement &statement, std::index_sequence<Index...>)
    {
        return {convert<Columns>(statement.value(Index))...};
    }

    void run(const QByteArray &command); // runs a statement without arguments

    void *environment = nullptr, *connection = nullptr;
    bool writing = false, reading = false; // true while a Transaction (writing) or a ConsistentRead (reading) is open
};
extern Sqlca SQLCA;

/**
 * While an object of this class exists, all statements read the same state of the database, even if other programs save
 * something meanwhile. It doesn't keep them from saving. Inside a Transaction it has no effect and isn't needed.
 */
class ConsistentRead
{
public:
    ConsistentRead();
    ~ConsistentRead();
    ConsistentRead(const ConsistentRead &) = delete;

private:
    const bool begins;
};

/**
 * Stores one action of the operator completely or not at all: unless commit() was called, the destructor takes back all
 * changes. The constructor already locks the database for writing, so that nothing that is read in the transaction can
 * change before it writes. Don't show a message while a transaction is open, since other programs wait for its end.
 * A transaction can't begin inside another one or inside a ConsistentRead.
 */
class Transaction
{
public:
    Transaction();
    ~Transaction();
    void commit();
    Transaction(const Transaction &) = delete;

private:
    bool open = true;
};
