#include "datawindow/datastore.h"
#include "runtime/sqlca.h"

using namespace Qt::StringLiterals;

/** The database would compare a text with a number without a word, and find nothing. */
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

/** The columns that are read, not computed. */
static std::vector<int> readColumns(const Definition &d)
{
    std::vector<int> columns;
    for (size_t i = 0; i < d.columns.size(); ++i)
        if (!d.columns[i].expression)
            columns.push_back(int(i));
    return columns;
}

/** Replaces all rows, as long as there is a next one; its values come in the order of the columns. */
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
    } catch (...) { // the connection broke halfway
        endResetModel();
        throw;
    }
    endResetModel(); // not by a destructor: a window may read more now, and that may fail
}

int DataStore::retrieve(const std::vector<Value> &arguments)
{
    if (d.select.isEmpty())
        throw std::logic_error(d.name.toStdString() + " has no SELECT to retrieve");
    check(d.arguments, arguments, d.name);
    asked = arguments;
    std::vector<Value> placed;
    for (int place : d.places)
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

/** SQL for whether a row holds what was read there: numbers to 15 digits, moments to the second, as they are read. */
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
    known.insert(known.begin(), key.begin(), key.end());

    const auto stored = [this](int place, int column) -> const Value & {
        const auto changed = before.find(place);
        return changed == before.end() ? cell(place, column) : changed->second[size_t(column)];
    };
    const auto shown = std::ranges::find_if(columns, [this](int column) { return d.field(column) != nullptr; });
    std::map<QString, Statement> statements;
    const auto write = [&](const QString &sql, int place, const std::vector<int> &written,
                           const std::vector<int> &compared) {
        std::vector<Value> values;
        for (int column : written)
            values.push_back(cell(place, column));
        for (int column : compared)
            values.push_back(stored(place, column));
        if (statements.try_emplace(sql, sql).first->second.execute(values) != 1)
            throw StaleData(shown == columns.end() ? QString() : cell(place, *shown).text()); // as the list begins
    };
    std::vector<int> places = rows;
    places.insert(places.end(), setAside.begin(), setAside.end());
    newKeys.clear();

    // Rows that go make room for the numbers of those that stay, and these for new ones.
    for (int place : deleted)
        try {
            write("DELETE FROM "_L1 + table + where, place, {}, known);
        } catch (const StaleData &) {
            std::erase(deleted, place); // it stays stored, and the others can be saved
            throw;
        }
    for (int place : places)
        if (states[size_t(place)] == RowState::Changed) {
            std::vector<int> changed;
            for (int column : columns)
                if (cell(place, column) != stored(place, column))
                    changed.push_back(column);
            if (!changed.empty()) // or the operator has taken it back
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
