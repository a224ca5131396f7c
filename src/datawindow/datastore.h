#pragma once
#include "datawindow/definition.h"
#include <QAbstractTableModel>
#include <unordered_map>

/**
 * The rows of a dataobject: read from the database or filled from memory, changed, ordered, and written back.
 * Rows count from 0, and only those that pass the filter count. A column is named as its dataobject names it.
 * As a model it has the dataobject's columns, in their order, and shows each cell as its field in the detail band does.
 */
class DataStore : public QAbstractTableModel
{
    Q_OBJECT
public:
    enum class RowState { Unchanged, Changed, New }; // New: not in the database yet

    explicit DataStore(const QString &dataobject = {}, QObject *parent = nullptr);
    ~DataStore() override;
    void setDataObject(const QString &name); // takes that definition, and drops all rows
    void setDefinition(Definition definition);
    void setReadOnly(bool readOnly) { d.readOnly = readOnly; }
    const Definition &definition() const { return d; }
    Item &item(const QString &name); // to change how this store's list looks, as in `item("t_2").text = …`

    int retrieve(const std::vector<Value> &arguments = {}); // replaces all rows; how many came
    void update();      // inside a Transaction: writes what was inserted, changed and deleted. Throws SqlError
    void resetUpdate(); // all rows now count as stored; for the moment after the commit
    bool isChanged() const;

    int rowCount(const QModelIndex &parent = {}) const override;
    Value value(int row, const QString &column) const { return value(row, columnOf(column)); }
    const Value &value(int row, int column) const { return cells[cellOf(row, column)]; }
    QString text(int row, const QString &column) const { return value(row, column).text(); }
    std::optional<Decimal> number(int row, const QString &column) const { return value(row, column).number(); }
    QDateTime moment(int row, const QString &column) const { return value(row, column).moment(); }
    void setItem(int row, const QString &column, const Value &value);

    int insertRow(int before = -1); // at the end unless told; where it stands
    void deleteRow(int row);
    void reset(); // no rows, nothing to delete either
    RowState rowState(int row) const;
    void setRowState(int row, RowState state);

    // A text from outside enters an expression through quoted().
    void filter(const QString &expression);                               // "" brings all rows back
    void sort(const QString &criterion);                                  // "khmc, rq D"; equal rows keep their order
    int find(const QString &expression, int from = 0, int to = -1) const; // backwards when from > to; -1: none
    Value evaluate(const QString &expression, int row = 0) const;         // "sum(xsje for all)"

    /** What a property is like at a row. */
    template <class T> T at(int row, const Property<T> &property) const { return property.value; }

    DataStore *child(const QString &column) const; // the rows that a drop-down column offers

    // As a model
    int columnCount(const QModelIndex &parent = {}) const override;
    QVariant data(const QModelIndex &index, int role) const override; // display, edit, alignment, colours
    QVariant headerData(int section, Qt::Orientation orientation, int role) const override;
    bool setData(const QModelIndex &index, const QVariant &value, int role) override; // what the operator typed
    Qt::ItemFlags flags(const QModelIndex &index) const override;

private:
    int columnOf(const QString &name) const;
    size_t cellOf(int row, int column) const
    {
        return size_t(rows.at(size_t(row))) * d.columns.size() + size_t(column);
    }
    int addRow(RowState state);

    Definition d;
    // Each row keeps its place among the cells for good; what the others hold are those places.
    std::vector<Value> cells;
    std::vector<RowState> states;
    std::vector<int> rows;
    std::vector<int> deleted;
};

/** The text as a constant of an expression, whatever it holds. */
QString quoted(const QString &text);
