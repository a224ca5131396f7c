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

void DataStore::update()
{
    const std::vector<int> columns = readColumns(d);
    const auto valuesOf = [&](int place) {
        std::vector<Value> values;
        for (int column : columns)
            values.push_back(cell(place, column));
        return values;
    };
    const auto addStored = [&](std::vector<Value> &values, int place) {
        const auto changed = before.find(place);
        for (int column : columns)
            values.push_back(changed != before.end() ? changed->second[size_t(column)] : cell(place, column));
    };
    const auto write = [](Statement &statement, const std::vector<Value> &values) {
        if (statement.execute(values) != 1)
            throw StaleData();
    };
    std::vector<int> places = rows;
    places.insert(places.end(), setAside.begin(), setAside.end());
    newKeys.clear();

    // Rows that go make room for the numbers of those that stay, and these for new ones.
    Statement remove(d.update.remove), change(d.update.change), insert(d.update.insert);
    for (int place : deleted) {
        std::vector<Value> values;
        addStored(values, place);
        write(remove, values);
    }
    for (int place : places)
        if (states[size_t(place)] == RowState::Changed) {
            std::vector<Value> values = valuesOf(place);
            addStored(values, place);
            write(change, values);
        }
    for (int place : places)
        if (states[size_t(place)] == RowState::New) {
            write(insert, valuesOf(place));
            if (d.update.key.size() == 1 && cell(place, d.update.key[0]).isNull())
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
