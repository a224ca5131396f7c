#pragma once
#include "runtime/value.h"
#include <QStringList>
#include <memory>
#include <stdexcept>
#include <tuple>
#include <vector>

/** A statement failed; the text is the driver's. */
class SqlError : public std::runtime_error
{
public:
    explicit SqlError(const QString &text) : std::runtime_error(text.toStdString()) {}
    QString text() const { return QString::fromUtf8(what()); }
};

/** Something that the operator can do something about; the text is for him. */
class Obstacle : public SqlError
{
    using SqlError::SqlError;
};

/** What is to be stored was changed or deleted by somebody else since it was read. */
class StaleData : public Obstacle
{
public:
    explicit StaleData(const QString &name = {}) // of the row, where there are several
        : Obstacle(QStringLiteral("要保存的数据%1已被其他用户修改或删除，请重新打开后再试。")
                       .arg(name.isEmpty() ? name : u'“' + name + u'”'))
    {
    }
};

enum class ColumnType { Text, Number, Moment };

/** A prepared statement on the program's connection. Reading it to the end, or dropping it, releases what it held. */
class Statement
{
public:
    explicit Statement(const QString &sql); // "?" for each argument
    ~Statement();
    Statement(Statement &&) noexcept;

    /** Runs it; how many rows it changed. May be repeated with other arguments. */
    int execute(const std::vector<Value> &arguments = {});

    QStringList columnNames() const; // of the rows that it answers with

    /** Says what the next rows hold, column by column. Call it before the first fetch. */
    void expect(const std::vector<ColumnType> &types);
    bool fetch(); // the next row; false: there is none
    const Value &value(int column) const;

private:
    struct State;
    std::unique_ptr<State> state;
};

/**
 * The program's one connection to its database. Whatever fails throws SqlError.
 *
 * Reading needs nothing around it. Writing needs a Transaction:
 *
 *     Transaction saving;
 *     SQLCA.execute(u"UPDATE emp SET emppass = ? WHERE empname = ?"_s, hash, name);
 *     saving.commit();
 */
class Sqlca
{
public:
    void connect(const QString &connectText);
    void disconnect();

    /** Runs one writing statement inside the open Transaction; how many rows it changed. */
    template <class... Arguments> int execute(const QString &sql, const Arguments &...arguments)
    {
        return Statement(sql).execute({Value(arguments)...});
    }

    /** All rows: `for (auto &[khmc, total] : SQLCA.select<QString, Decimal>(...))`. A column that may be null:
     * optional<Decimal>, QString, QDate, QDateTime. Where the day is enough, QDate is much faster. */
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

    /** The one row that matches; nothing when there is none or more than one. */
    template <class... Columns, class... Arguments>
    std::optional<std::tuple<Columns...>> selectOne(const QString &sql, const Arguments &...arguments)
    {
        auto rows = select<Columns...>(sql, arguments...);
        return rows.size() == 1 ? std::optional(std::move(rows.front())) : std::nullopt;
    }

    /** A single value that is always there, such as a count or a sum. */
    template <class Column, class... Arguments> Column selectValue(const QString &sql, const Arguments &...arguments)
    {
        return std::get<0>(select<Column>(sql, arguments...).at(0));
    }

    /** The texts of a single column. */
    template <class... Arguments> QStringList selectTexts(const QString &sql, const Arguments &...arguments)
    {
        QStringList texts;
        for (const auto &[text] : select<QString>(sql, arguments...))
            texts << text;
        return texts;
    }

    /** Another number after anybody has stored something. */
    qint64 state()
    {
        return selectValue<qint64>(QStringLiteral("SELECT total_changes() + data_version FROM pragma_data_version"));
    }

    /** Makes or fills a temporary table or view, which only this connection sees and which locks nobody out. */
    void provide(const QString &sql) { run(sql.toUtf8()); }

    /** Writes a copy of the whole database into a new file, also while another program writes. */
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

    void run(const QByteArray &command); // one that takes no arguments

    void *environment = nullptr, *connection = nullptr;
    bool writing = false, reading = false; // a Transaction, or a ConsistentRead, is open
};
extern Sqlca SQLCA;

/**
 * What is read while this lasts fits together, however many statements read it: what others save meanwhile isn't seen.
 * It keeps nobody from saving. Inside a Transaction it changes nothing, since there everything fits.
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
 * One action of the operator, stored whole or not at all: what isn't committed when this ends is taken back.
 * It holds the database's write lock from its first moment, so nothing that it reads can change before it writes.
 * Show no message while one is open; other programs on the database wait for it.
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
