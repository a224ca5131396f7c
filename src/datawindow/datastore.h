#pragma once
#include "datawindow/definition.h"
#include <QAbstractTableModel>
#include <QHash>
#include <deque>
#include <map>

/**
 * The rows of a dataobject: read from the database or filled from memory, changed, filtered, sorted and written back.
 * A dataobject is a file that describes a list or a report, see definition.h; columns have the names that it gives
 * them. Row numbers start at 0 and count only the rows that pass the filter.
 * As a Qt model, the store has the dataobject's columns in their order, and the text of a cell is what the column's
 * field in the detail band shows.
 */
class DataStore : public QAbstractTableModel
{
    Q_OBJECT
public:
    enum class RowState { Unchanged, Changed, New }; // New: not in the database yet

    explicit DataStore(const QString &dataobject = {}, QObject *parent = nullptr);
    ~DataStore() override;
    void setDataObject(const QString &name); // loads the dataobject and drops all rows
    void setDefinition(Definition definition);
    void setReadOnly(bool readOnly) { d.readOnly = readOnly; }
    const Definition &definition() const { return d; }
    void setColumnVisible(const QString &name, bool visible) { d.columns[size_t(columnOf(name))].visible = visible; }
    void setInitial(const QString &name, const Value &value) { d.columns[size_t(columnOf(name))].initial = value; }
    void setText(const QString &object, const QString &text); // of a named text object; a heading is called <column>_t
    std::vector<Item *> itemsOf(int column);                  // the column's field, heading and totals

    int retrieve(const std::vector<Value> &arguments = {}); // replaces all rows and returns how many pass the filter
    int retrieveAgain() { return retrieve(asked); }
    /** Replaces all rows by values worked out in memory. Each row has one value for each of the given columns or, if
     * none are given, for each column that isn't computed. The rows count as stored: update() writes only what is
     * changed in them afterwards. */
    void setRows(const std::vector<std::vector<Value>> &values, const QStringList &columns = {});
    /** Writes inserted, changed and deleted rows to the database. Needs an open Transaction; throws SqlError. */
    void update();
    void resetUpdate(); // marks all rows as stored; to be called once the Transaction of update() is committed
    bool isChanged() const;

    int rowCount(const QModelIndex &parent = {}) const override;
    int rowLike(const std::vector<Value> &key) const; // the row whose keyOf() equals key, or -1
    std::vector<Value> keyOf(int row) const;          // the values of the columns that identify a row
    int columnOf(const QString &name) const;          // throws std::logic_error if there is no such column
    // Row -1, the current row of an empty list, can be read like a row of null values.
    Value value(int row, const QString &column) const;
    Value value(int row, int column) const;
    const Value &stored(int row, int column) const; // value() without a copy, for columns that aren't computed
    QString text(int row, const QString &column) const { return value(row, column).text(); }
    std::optional<Decimal> number(int row, const QString &column) const { return value(row, column).number(); }
    QDateTime moment(int row, const QString &column) const { return value(row, column).moment(); }
    void setItem(int row, const QString &column, const Value &value) { setItem(row, columnOf(column), value); }
    void setItem(int row, int column, const Value &value);

    int insertRow(); // appends a row and returns its number
    void deleteRow(int row);
    void reset(); // drops all rows from memory; the database keeps them
    RowState rowState(int row) const;
    /** Returns the row's position in the order in which rows were read or inserted. Sorting, filtering and deleting
     * don't change it, so it identifies the row until the rows are read again or replaced. */
    int rowId(int row) const { return rows.at(size_t(row)); }
    /** True if the row is new, and each cell that can be typed in is empty or still holds its initial value. */
    bool isUntouched(int row) const;

    // README.md explains expressions. Names and other texts are put into them with quoted().
    // Filter and order also apply to later retrievals.
    void filter(const QString &expression); // hides the rows for which the condition doesn't hold; "" shows all
    void sort(const QString &criterion);    // "khmc, rq D" (D: descending), stable; "" restores the order of reading
    /** Returns the first row from `from` to `to` for which the condition holds, or -1. Searches backwards if `from` is
     * greater than `to`. A `to` of -1 is the last row. */
    int find(const QString &expression, int from = 0, int to = -1) const;
    Value evaluate(const QString &expression, int row = 0) const; // such as "sum(xsje for all)"

    /** Returns the first row of each group of a level; level 0 is a single group of all rows. */
    const std::vector<int> &groupStarts(int level) const;
    Value aggregate(const std::shared_ptr<const Aggregate> &what, int row) const; // called by expressions
    /** True if the item shows nothing at the row because its column is sparse and the row above has the same value. */
    bool repeats(int row, const Item &item) const;

    /** Returns the value of a layout property, such as a colour, at a row. */
    template <class T> T propertyAt(int row, const Property<T> &property) const;
    /** Returns the text that an item shows at a row: formatted, and with the word in place of a stored code. */
    QString shownText(int row, const Item &item) const;
    /** Returns what an item shows at a row as a value, for exports: a number stays a number, a stored code is replaced
     * by its word. Unlike in shownText(), sparse columns have a value in every row. */
    Value shownValue(int row, const Item &item) const;
    QString lookUpDisplay(int row, int column) const; // the word for a stored code; other values as text

    DataStore *offeredRows(const QString &column) const; // the rows that a column with Edit::Lookup offers
    /** Makes offeredRows() read the rows again. Deletes the stores that it has returned before. */
    void renewOffers() { children.clear(); }
    const DataStore &nested(int row, const Item &report) const; // the rows of a report inside this one

    /** Sets the page that is being printed, for page() and pageCount() in expressions. In its first row, sparse columns
     * show their value even if the row above has the same. */
    void setPage(int page, int count, int firstRow = 0);
    int page() const { return currentPage; }
    int pageCount() const { return pages; }

    // As a model
    int columnCount(const QModelIndex &parent = {}) const override;
    QVariant data(const QModelIndex &index, int role) const override; // texts to show and to edit, alignment, colours
    QVariant headerData(int section, Qt::Orientation orientation, int role) const override;
    bool setData(const QModelIndex &index, const QVariant &value, int role) override; // value: the text that was typed
    Qt::ItemFlags flags(const QModelIndex &index) const override;

private:
    /** Returns the word that a drop-down column shows for a code or, with toCode, the code for a word. Returns any
     * other text unchanged. */
    QString translated(const QString &text, const Column &column, bool toCode) const;
    const QHash<QString, QString> &textsBy(int key, int column) const; // the column's texts, by the key column's texts
    const Value &cell(int place, int column) const { return cells[size_t(column)][size_t(place)]; }
    Value &cell(int place, int column) { return const_cast<Value &>(std::as_const(*this).cell(place, column)); }
    int addRow(RowState state);
    template <class Next, class ValueAt> void fill(const std::vector<int> &columns, Next next, ValueAt valueAt);
    void remember(int place);
    bool isPending(int place) const;
    void clear();
    void applyFilter();
    void applyOrder();
    void forgetResults();

    Definition d;
    int currentPage = 1, pages = 1, firstOnPage = 0;

    // Values are stored column by column, since filters and sums read only a few columns. A row's index in each column
    // and in states is called its place; rowId() returns it. Filtering, sorting and deleting don't move any values:
    // they only change the three lists of places below.
    std::vector<std::deque<Value>> cells;
    std::vector<RowState> states;
    std::vector<int> rows, setAside, deleted; // visible rows, rows hidden by the filter, stored rows to delete
    std::map<int, std::vector<Value>> before; // by place: changed rows as they were read, new rows as they began
    std::map<int, Value> newKeys;             // by place: the numbers that the database gave to inserted rows
    std::vector<Value> asked;                 // the arguments of the last retrieval

    // Caches, filled on demand and emptied by forgetResults() when a row, the filter or the order changes
    mutable std::map<int, std::vector<int>> starts;
    mutable std::map<std::pair<int, int>, QHash<QString, QString>> texts;
    mutable std::map<std::shared_ptr<const Aggregate>, std::vector<Value>> aggregates;
    mutable std::map<std::pair<int, const Item *>, std::unique_ptr<DataStore>> reports;

    mutable QHash<QString, Expression> compiled;
    mutable std::map<QString, std::unique_ptr<DataStore>> children;
};

template <class T> T DataStore::propertyAt(int row, const Property<T> &property) const
{
    if (!property.expression)
        return property.value;
    const Value value = property.expression.evaluate(*this, row);
    if (value.isNull())
        return property.value;
    if constexpr (std::is_same_v<T, QString>)
        return value.text();
    else
        return fromNumber<T>(value.number().value_or(0).toInteger());
}
