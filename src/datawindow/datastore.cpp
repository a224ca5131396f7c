#include "datawindow/datastore.h"
#include "runtime/sqlca.h"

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
    reset();
    beginResetModel();
    d = std::move(definition);
    endResetModel();
}

Item &DataStore::item(const QString &name)
{
    if (Item *item = d.item(name))
        return *item;
    throw std::logic_error(d.name.toStdString() + " has no object " + name.toStdString());
}

int DataStore::columnOf(const QString &name) const
{
    const int column = d.column(name);
    return column >= 0 ? column : throw std::logic_error(d.name.toStdString() + " has no column " + name.toStdString());
}

int DataStore::retrieve(const std::vector<Value> &arguments)
{
    std::vector<Value> placed;
    for (int place : d.places)
        placed.push_back(arguments.at(size_t(place)));
    std::vector<ColumnType> types;
    for (const Column &column : d.columns)
        types.push_back(column.type.kind == DataType::Text     ? ColumnType::Text
                        : column.type.kind == DataType::Number ? ColumnType::Number
                                                               : ColumnType::Moment);
    Statement statement(d.select);
    statement.expect(types);
    statement.execute(placed);
    reset();
    beginResetModel();
    while (statement.fetch()) {
        rows.push_back(addRow(RowState::Unchanged));
        for (int i = 0; i < int(types.size()); ++i)
            cells[cells.size() - types.size() + size_t(i)] = statement.value(i);
    }
    endResetModel();
    return rowCount();
}

void DataStore::update() {}

void DataStore::resetUpdate()
{
    std::ranges::fill(states, RowState::Unchanged);
    deleted.clear();
}

bool DataStore::isChanged() const
{
    return !deleted.empty() ||
           std::ranges::any_of(rows, [this](int row) { return states[size_t(row)] != RowState::Unchanged; });
}

int DataStore::rowCount(const QModelIndex &parent) const { return parent.isValid() ? 0 : int(rows.size()); }

void DataStore::setItem(int row, const QString &column, const Value &value)
{
    const int at = columnOf(column);
    cells[cellOf(row, at)] = value;
    if (rowState(row) == RowState::Unchanged)
        setRowState(row, RowState::Changed);
    emit dataChanged(index(row, at), index(row, at));
}

int DataStore::addRow(RowState state)
{
    cells.resize(cells.size() + d.columns.size());
    states.push_back(state);
    return int(states.size()) - 1;
}

int DataStore::insertRow(int before)
{
    const int row = before < 0 ? rowCount() : before;
    beginInsertRows({}, row, row);
    rows.insert(rows.begin() + row, addRow(RowState::New));
    for (size_t i = 0; i < d.columns.size(); ++i)
        cells[cellOf(row, int(i))] = d.columns[i].initial;
    endInsertRows();
    return row;
}

void DataStore::deleteRow(int row)
{
    beginRemoveRows({}, row, row);
    if (rowState(row) != RowState::New)
        deleted.push_back(rows[size_t(row)]);
    rows.erase(rows.begin() + row);
    endRemoveRows();
}

void DataStore::reset()
{
    beginResetModel();
    cells.clear();
    states.clear();
    rows.clear();
    deleted.clear();
    endResetModel();
}

DataStore::RowState DataStore::rowState(int row) const { return states[size_t(rows.at(size_t(row)))]; }
void DataStore::setRowState(int row, RowState state) { states[size_t(rows.at(size_t(row)))] = state; }

void DataStore::filter(const QString &) {}
void DataStore::sort(const QString &) {}
int DataStore::find(const QString &, int, int) const { return -1; }
Value DataStore::evaluate(const QString &, int) const { return {}; }
DataStore *DataStore::child(const QString &) const { return nullptr; }

int DataStore::columnCount(const QModelIndex &parent) const { return parent.isValid() ? 0 : int(d.columns.size()); }

QVariant DataStore::data(const QModelIndex &index, int role) const
{
    const Item *field = d.item(d.columns[size_t(index.column())].name);
    if (role == Qt::TextAlignmentRole)
        return int(Qt::AlignVCenter | (field ? field->align.value : Qt::AlignLeft));
    if (role != Qt::DisplayRole && role != Qt::EditRole)
        return {};
    const Value &value = this->value(index.row(), index.column());
    return value.isNumber()   ? value.number()->toString()
           : value.isMoment() ? value.moment().toString(u"yyyy-MM-dd"_s)
                              : value.text();
}

QVariant DataStore::headerData(int section, Qt::Orientation orientation, int role) const
{
    if (orientation != Qt::Horizontal || role != Qt::DisplayRole)
        return QAbstractTableModel::headerData(section, orientation, role);
    const QString &name = d.columns[size_t(section)].name;
    const Item *heading = d.item(name + "_t"_L1);
    return heading ? heading->text.value : name;
}

bool DataStore::setData(const QModelIndex &index, const QVariant &value, int role)
{
    if (role != Qt::EditRole)
        return false;
    const Column &column = d.columns[size_t(index.column())];
    const QString text = value.toString();
    setItem(index.row(), column.name,
            column.type.kind == DataType::Number ? Value(Decimal::parse(text))
            : column.type.kind == DataType::Text ? Value(text)
                                                 : Value(QDateTime::fromString(text, Qt::ISODate)));
    return true;
}

Qt::ItemFlags DataStore::flags(const QModelIndex &index) const
{
    const Column &column = d.columns[size_t(index.column())];
    const bool editable = !d.readOnly && column.tab > 0 && !column.isProtected;
    return QAbstractTableModel::flags(index) | (editable ? Qt::ItemIsEditable : Qt::NoItemFlags);
}

QString quoted(const QString &text)
{
    return u'\'' + QString(text).replace(u'~', "~~"_L1).replace(u'\'', "~'"_L1) + u'\'';
}
