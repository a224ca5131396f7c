#include "datawindow/datastore.h"
#include "datawindow/format.h"
#include <algorithm>
#include <functional>

using namespace Qt::StringLiterals;

DataStore::DataStore(const QString &dataobject, QObject *parent) : QAbstractTableModel(parent)
{
    if (!dataobject.isEmpty())
        setDataObject(dataobject);
}

DataStore::~DataStore() = default;

void DataStore::setDataObject(const QString &name) { setDefinition(Definition::load(name)); }

void DataStore::setDefinition(Definition definition)
{
    beginResetModel();
    d = std::move(definition);
    clear();
    compiled.clear();
    children.clear();
    endResetModel();
}

std::vector<Item *> DataStore::itemsOf(int column)
{
    std::vector<Item *> items;
    for (Item &item : d.items)
        if (item.column == column)
            items.push_back(&item);
    return items;
}

void DataStore::setText(const QString &object, const QString &text)
{
    const auto named = std::ranges::find(d.items, object, &Item::name);
    if (named == d.items.end())
        throw std::logic_error(d.name.toStdString() + " has no object " + object.toStdString());
    named->text = text;
}

std::vector<Value> DataStore::keyOf(int row) const
{
    std::vector<Value> key;
    for (int column : d.key)
        key.push_back(value(row, column));
    return key;
}

int DataStore::rowLike(const std::vector<Value> &key) const
{
    for (int row = 0; !key.empty() && row < rowCount(); ++row)
        if (keyOf(row) == key)
            return row;
    return -1;
}

int DataStore::columnOf(const QString &name) const
{
    const int column = d.column(name);
    return column >= 0 ? column : throw std::logic_error(d.name.toStdString() + " has no column " + name.toStdString());
}

bool DataStore::isChanged() const
{
    const auto isPending = std::bind_front(&DataStore::isPending, this);
    return !deleted.empty() || std::ranges::any_of(rows, isPending) || std::ranges::any_of(setAside, isPending);
}

/** True if the row holds something to save: it was changed, or it is new and the operator has typed something in it.
 * In a new row, only columns that can be typed in count; the program may have filled the others. */
bool DataStore::isPending(int place) const
{
    if (states[size_t(place)] != RowState::New)
        return states[size_t(place)] == RowState::Changed;
    const std::vector<Value> &began = before.at(place);
    for (size_t i = 0; i < d.columns.size(); ++i)
        if (const Value &now = cell(place, int(i));
            d.columns[i].tab > 0 && now != began[i] && !now.isNull() && now != Value(u""))
            return true;
    return false;
}

int DataStore::rowCount(const QModelIndex &parent) const { return parent.isValid() ? 0 : int(rows.size()); }

Value DataStore::value(int row, const QString &column) const { return value(row, columnOf(column)); }

Value DataStore::value(int row, int column) const
{
    const Expression &computed = d.columns[size_t(column)].expression;
    return computed ? computed.evaluate(*this, row) : stored(row, column);
}

const Value &DataStore::stored(int row, int column) const
{
    static const Value nothing;
    const bool isThere = row >= 0 && row < rowCount(); // callers may pass the current row of an empty list, -1
    return isThere ? cell(rows[size_t(row)], column) : nothing;
}

void DataStore::setItem(int row, int column, const Value &value)
{
    const int place = rows.at(size_t(row));
    if (cell(place, column) == value) // storing the same value again doesn't mark the row as changed
        return;
    if (RowState &state = states[size_t(place)]; state == RowState::Unchanged) {
        remember(place);
        state = RowState::Changed;
    }
    cell(place, column) = value;
    forgetResults();
    emit dataChanged(index(row, 0), index(row, columnCount() - 1)); // the whole row: computed columns may use the value
}

int DataStore::addRow(RowState state)
{
    for (std::deque<Value> &column : cells)
        column.emplace_back();
    states.push_back(state);
    return int(states.size()) - 1;
}

/** Copies the row's values into `before`, to which isPending() and update() compare later ones. */
void DataStore::remember(int place)
{
    std::vector<Value> &values = before[place];
    values.clear();
    for (const std::deque<Value> &column : cells)
        values.push_back(column[size_t(place)]);
}

int DataStore::insertRow()
{
    const int row = rowCount();
    beginInsertRows({}, row, row);
    const int place = addRow(RowState::New);
    for (size_t i = 0; i < d.columns.size(); ++i)
        cell(place, int(i)) = d.columns[i].initial;
    remember(place);
    rows.push_back(place);
    forgetResults();
    endInsertRows();
    return row;
}

void DataStore::deleteRow(int row)
{
    const int place = rows.at(size_t(row));
    beginRemoveRows({}, row, row);
    if (states[size_t(place)] != RowState::New)
        deleted.push_back(place);
    rows.erase(rows.begin() + row);
    forgetResults();
    endRemoveRows();
}

void DataStore::reset()
{
    beginResetModel();
    clear();
    endResetModel();
}

void DataStore::clear()
{
    cells.assign(d.columns.size(), {});
    states.clear();
    for (std::vector<int> *places : {&rows, &setAside, &deleted})
        places->clear();
    before.clear();
    newKeys.clear();
    forgetResults();
}

DataStore::RowState DataStore::rowState(int row) const { return states[size_t(rows.at(size_t(row)))]; }

bool DataStore::isUntouched(int row) const { return rowState(row) == RowState::New && !isPending(rows[size_t(row)]); }

void DataStore::setPage(int page, int count, int firstRow)
{
    currentPage = page;
    pages = count;
    firstOnPage = firstRow;
}

bool DataStore::repeats(int row, const Item &item) const
{
    const auto sparse = std::ranges::find(d.sparse, item.column);
    if (sparse == d.sparse.end() || item.type == Item::Text || item.band != "detail"_L1)
        return false;
    // The value is shown again where a page or a group begins, and where a column before it in d.sparse changes.
    return row != firstOnPage && !std::ranges::binary_search(groupStarts(int(d.groups.size())), row) &&
           std::all_of(d.sparse.begin(), sparse + 1,
                       [&](int column) { return value(row, column) == value(row - 1, column); });
}

QString DataStore::shownText(int row, const Item &item) const
{
    if (item.type == Item::Text)
        return propertyAt(row, item.text);
    if (repeats(row, item))
        return {};
    if (item.type == Item::Compute)
        return formatted(item.expression.evaluate(*this, row), propertyAt(row, item.format));
    if (item.type != Item::Column)
        return {};
    const Edit::Style style = d.columns[size_t(item.column)].edit.style;
    return style == Edit::List || style == Edit::Lookup
               ? lookUpDisplay(row, item.column)
               : formatted(value(row, item.column), propertyAt(row, item.format));
}

Value DataStore::shownValue(int row, const Item &item) const
{
    if (item.type == Item::Text)
        return propertyAt(row, item.text);
    if (item.type == Item::Compute)
        return item.expression.evaluate(*this, row);
    if (item.type != Item::Column)
        return {};
    const Value stored = value(row, item.column);
    const Edit::Style style = d.columns[size_t(item.column)].edit.style;
    if (style != Edit::List && style != Edit::Lookup)
        return stored;
    const QString word = lookUpDisplay(row, item.column);
    return word == formatted(stored) ? stored : Value(word);
}

QString DataStore::lookUpDisplay(int row, int column) const
{
    return translated(formatted(value(row, column)), d.columns[size_t(column)], false);
}

QString DataStore::translated(const QString &text, const Column &column, bool toCode) const
{
    const Edit &edit = column.edit;
    if (edit.style == Edit::List) {
        for (const auto &[code, word] : edit.values)
            if ((toCode ? word : code) == text)
                return toCode ? code : word;
    } else if (edit.style == Edit::Lookup && edit.data != edit.display) {
        const DataStore *offers = offeredRows(column.name);
        const int code = offers->columnOf(edit.data), word = offers->columnOf(edit.display);
        return offers->textsBy(toCode ? word : code, toCode ? code : word).value(text, text);
    }
    return text;
}

const QHash<QString, QString> &DataStore::textsBy(int key, int column) const
{
    auto [found, isNew] = texts.try_emplace({key, column});
    for (int row = isNew ? rowCount() : 0; row-- > 0;) // backwards, so that the first of several equal keys wins
        found->second[formatted(value(row, key))] = formatted(value(row, column));
    return found->second;
}

DataStore *DataStore::offeredRows(const QString &column) const
{
    std::unique_ptr<DataStore> &child = children[column];
    if (!child) {
        child = std::make_unique<DataStore>(d.columns[size_t(columnOf(column))].edit.dataobject);
        child->retrieve();
    }
    return child.get();
}

const DataStore &DataStore::nested(int row, const Item &report) const
{
    auto &store = reports[{row, &report}];
    if (!store) {
        std::vector<Value> arguments;
        for (const Expression &argument : report.arguments)
            arguments.push_back(argument.evaluate(*this, row));
        store = std::make_unique<DataStore>(report.report);
        store->retrieve(arguments);
    }
    return *store;
}

int DataStore::columnCount(const QModelIndex &parent) const { return parent.isValid() ? 0 : int(d.columns.size()); }

QVariant DataStore::data(const QModelIndex &index, int role) const
{
    if (!index.isValid())
        return {}; // the view asks for this at Ctrl+C in an empty list
    const Item *field = d.field(index.column());
    const int row = index.row();
    switch (role) {
    case Qt::DisplayRole:
        return field ? shownText(row, *field) : formatted(value(row, index.column()));
    case Qt::EditRole:
        return lookUpDisplay(row, index.column());
    case Qt::TextAlignmentRole:
        return int(Qt::AlignVCenter | (field ? propertyAt(row, field->align) : Qt::AlignLeft));
    case Qt::ForegroundRole: {
        const int color = field ? propertyAt(row, field->color) : 0;
        return color ? toColor(color) : QVariant(); // 0 stands for the theme's text colour
    }
    case Qt::BackgroundRole: {
        int color = field ? propertyAt(row, field->background) : transparent;
        if (const Band *detail = d.band(u"detail"); detail && color == transparent)
            color = propertyAt(row, detail->color);
        return color == transparent ? QVariant() : toColor(color);
    }
    default:
        return {};
    }
}

QVariant DataStore::headerData(int section, Qt::Orientation orientation, int role) const
{
    const Band *header = d.band(u"header");
    if (role == Qt::BackgroundRole && header && propertyAt(0, header->color) != transparent)
        return toColor(propertyAt(0, header->color));
    if (orientation != Qt::Horizontal || role != Qt::DisplayRole)
        return QAbstractTableModel::headerData(section, orientation, role);
    const QString &name = d.columns[size_t(section)].name;
    const Item *heading = d.item(name + "_t"_L1);
    return heading ? propertyAt(0, heading->text) : name;
}

bool DataStore::setData(const QModelIndex &index, const QVariant &value, int role)
{
    const Column &column = d.columns[size_t(index.column())];
    const auto typed = typedValue(translated(value.toString(), column, true), column.type);
    if (role == Qt::EditRole && typed)
        setItem(index.row(), index.column(), *typed);
    return role == Qt::EditRole && typed;
}

Qt::ItemFlags DataStore::flags(const QModelIndex &index) const
{
    if (!index.isValid())
        return {};
    const Column &column = d.columns[size_t(index.column())];
    const bool editable = !d.readOnly && column.tab > 0 && !column.expression;
    return QAbstractTableModel::flags(index) | (editable ? Qt::ItemIsEditable : Qt::NoItemFlags);
}
