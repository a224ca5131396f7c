#include "datawindow/datastore.h"
#include "runtime/sqlca.h"

using namespace Qt::StringLiterals;

/** Throws if the number or the types of the arguments are wrong. The database wouldn't complain: it would compare a
 * text with a number and find nothing. */
static void check(const std::vector<Argument> &expected, const std::vector<Value> &given, const QString &dataobject)
{
    const auto fits = [](const Argument &argument, const Value &value) {
        const DataType::Kind kind = argument.type.kind;
        return value.isNull() || (kind == DataType::Text     ? value.isText()
                                  : kind == DataType::Number ? value.isNumber()
                                                             : value.isMoment());
    };
    if (!std::ranges::equal(expected, given, fits))
        throw std::logic_error(dataobject.toStdString() + " is retrieved with other arguments");
}

/** Returns the columns that are read from the database: all that aren't computed. */
static std::vector<int> readColumns(const Definition &d)
{
    std::vector<int> columns;
    for (size_t i = 0; i < d.columns.size(); ++i)
        if (!d.columns[i].expression)
            columns.push_back(int(i));
    return columns;
}

/** Replaces all rows. next() goes on to the next new row, and returns false after the last; valueAt(i) returns that
 * row's value for columns[i]. */
template <class Next, class ValueAt> void DataStore::fill(const std::vector<int> &columns, Next next, ValueAt valueAt)
{
    beginResetModel();
    try {
        clear();
        while (next()) {
            const int place = addRow(RowState::Unchanged);
            for (size_t i = 0; i < columns.size(); ++i)
                cell(place, columns[i]) = valueAt(i);
            rows.push_back(place);
        }
        applyFilter();
        applyOrder();
    } catch (...) { // reading failed halfway
        endResetModel();
        throw;
    }
    endResetModel(); // not in a destructor: a window that is notified here may read more, and that may throw
}

int DataStore::retrieve(const std::vector<Value> &arguments)
{
    if (d.select.isEmpty())
        throw std::logic_error(d.name.toStdString() + " has no SELECT to retrieve");
    check(d.arguments, arguments, d.name);
    asked = arguments;
    std::vector<Value> placed;
    for (int place : d.argumentOrder)
        placed.push_back(arguments[size_t(place)]);
    const std::vector<int> columns = readColumns(d);
    std::vector<ColumnType> types;
    for (int column : columns) {
        const DataType::Kind kind = d.columns[size_t(column)].type.kind;
        types.push_back(kind == DataType::Text     ? ColumnType::Text
                        : kind == DataType::Number ? ColumnType::Number
                                                   : ColumnType::Moment);
    }
    Statement statement(d.select);
    statement.expect(types);
    statement.execute(placed);
    fill(
        columns, [&] { return statement.fetch(); }, [&](size_t i) -> const Value & { return statement.value(int(i)); });
    return rowCount();
}

void DataStore::setRows(const std::vector<std::vector<Value>> &values, const QStringList &columns)
{
    std::vector<int> filled;
    for (const QString &column : columns)
        filled.push_back(columnOf(column));
    size_t next = 0;
    fill(
        columns.isEmpty() ? readColumns(d) : filled, [&] { return next++ < values.size(); },
        [&](size_t i) -> const Value & { return values[next - 1].at(i); });
}

static QString namesOf(const Definition &d, const std::vector<int> &columns, const QString &between)
{
    QStringList names;
    for (int column : columns)
        names << d.columns[size_t(column)].name;
    return names.join(between);
}

/** Returns the SQL condition that the columns still hold the values that were read. Numbers are read with 15 digits and
 * moments to the second, so both are rounded before they are compared. */
static QString isAsRead(const Definition &d, const std::vector<int> &columns)
{
    QStringList same;
    for (int column : columns) {
        const auto &[name, type] = std::tie(d.columns[size_t(column)].name, d.columns[size_t(column)].type);
        same << (type.kind == DataType::Text     ? u"%1 IS ?"_s
                 : type.kind == DataType::Number ? u"round(%1, 9) IS round(?, 9)"_s
                                                 : u"datetime(%1) IS datetime(?)"_s)
                    .arg(name);
    }
    return same.join(u" AND "_s);
}

void DataStore::update()
{
    const auto &[table, key, checked] = d.update;
    const std::vector<int> columns = readColumns(d);
    std::vector<int> known = checked.empty() ? columns : checked;
    const QString where = u" WHERE %1 = ? AND %2"_s.arg(namesOf(d, key, u" = ? AND "_s), isAsRead(d, known));
    known.insert(known.begin(), key.begin(), key.end()); // now the columns whose values `where` takes, in its order

    const auto asRead = [this](int place, int column) -> const Value & {
        const auto changed = before.find(place);
        return changed == before.end() ? cell(place, column) : changed->second[size_t(column)];
    };
    // A message about stale data names the row by its first shown column.
    const auto shown = std::ranges::find_if(columns, [this](int column) { return d.field(column) != nullptr; });
    std::map<QString, Statement> statements;
    const auto write = [&](const QString &sql, int place, const std::vector<int> &written,
                           const std::vector<int> &compared) {
        std::vector<Value> values;
        for (int column : written)
            values.push_back(cell(place, column));
        for (int column : compared)
            values.push_back(asRead(place, column));
        if (statements.try_emplace(sql, sql).first->second.execute(values) != 1)
            throw StaleData(shown == columns.end() ? QString() : cell(place, *shown).text());
    };
    std::vector<int> places = rows;
    places.insert(places.end(), setAside.begin(), setAside.end());
    newKeys.clear();

    // Deletions come first, since changed rows may take over the keys of deleted ones; new rows come last, since they
    // may take over keys that changed rows had.
    for (int place : deleted)
        try {
            write("DELETE FROM "_L1 + table + where, place, {}, known);
        } catch (const StaleData &) {
            std::erase(deleted, place); // gives up this deletion, so that the next save can succeed
            throw;
        }
    for (int place : places)
        if (states[size_t(place)] == RowState::Changed) {
            std::vector<int> changed;
            for (int column : columns)
                if (cell(place, column) != asRead(place, column))
                    changed.push_back(column);
            if (!changed.empty()) // empty if the operator has typed the old values again
                write(u"UPDATE %1 SET %2 = ?"_s.arg(table, namesOf(d, changed, u" = ?, "_s)) + where, place, changed,
                      known);
        }
    const QString insert = u"INSERT INTO %1 (%2) VALUES (?%3)"_s.arg(table, namesOf(d, columns, u", "_s),
                                                                     u", ?"_s.repeated(qsizetype(columns.size()) - 1));
    for (int place : places)
        if (states[size_t(place)] == RowState::New) {
            write(insert, place, columns, {});
            if (key.size() == 1 && cell(place, key[0]).isNull())
                newKeys[place] = SQLCA.selectValue<Decimal>(u"SELECT last_insert_rowid()"_s);
        }
}

void DataStore::resetUpdate()
{
    for (const auto &[place, key] : newKeys)
        cell(place, d.update.key[0]) = key;
    std::ranges::fill(states, RowState::Unchanged);
    newKeys.clear();
    before.clear();
    deleted.clear();
}
