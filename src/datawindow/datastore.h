#pragma once
#include "datawindow/definition.h"
#include <QAbstractTableModel>
#include <QHash>
#include <deque>
#include <map>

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
    void setColumnVisible(const QString &name, bool visible) { d.columns[size_t(columnOf(name))].visible = visible; }
    void setInitial(const QString &name, const Value &value) { d.columns[size_t(columnOf(name))].initial = value; }
    void setText(const QString &object, const QString &text); // of a heading, <column>_t, or another that has a name
    std::vector<Item *> itemsOf(int column);                  // its field, its heading and its total, to place them

    int retrieve(const std::vector<Value> &arguments = {}); // replaces all rows; how many came through the filter
    int retrieveAgain() { return retrieve(asked); }
    /** Replaces all rows by such as were worked out in memory. Their values belong to these columns, or to all that
     * aren't computed. */
    void setRows(const std::vector<std::vector<Value>> &values, const QStringList &columns = {});
    void update();      // inside a Transaction: writes what was inserted, changed and deleted. Throws SqlError
    void resetUpdate(); // all rows now count as stored; for the moment after the commit
    bool isChanged() const;

    int rowCount(const QModelIndex &parent = {}) const override;
    int rowLike(const std::vector<Value> &key) const; // whose keyOf() is this; -1: none
    std::vector<Value> keyOf(int row) const;          // what tells it from other rows, in this retrieval and the next
    int columnOf(const QString &name) const; // a name that the dataobject doesn't have is a mistake of the caller
    Value value(int row, const QString &column) const;
    Value value(int row, int column) const;
    const Value &stored(int row, int column) const; // of a column that isn't computed
    QString text(int row, const QString &column) const { return value(row, column).text(); }
    std::optional<Decimal> number(int row, const QString &column) const { return value(row, column).number(); }
    QDateTime moment(int row, const QString &column) const { return value(row, column).moment(); }
    void setItem(int row, const QString &column, const Value &value) { setItem(row, columnOf(column), value); }
    void setItem(int row, int column, const Value &value);

    int insertRow(); // at the end; where that is
    void deleteRow(int row);
    void reset(); // no rows, nothing to delete either
    RowState rowState(int row) const;
    int placeOf(int row) const { return rows.at(size_t(row)); } // its own, until all rows are read or replaced
    /** New, and no cell that can be typed in holds anything but what the row began with. */
    bool isUntouched(int row) const;

    // A text from outside enters an expression through quoted(). Filter and order also hold for later retrievals.
    void filter(const QString &expression); // "" brings all rows back
    void sort(const QString &criterion);    // "khmc, rq D"; equal rows keep their order. "": as they were read
    int find(const QString &expression, int from = 0, int to = -1) const; // backwards when from > to; -1: none
    Value evaluate(const QString &expression, int row = 0) const;         // "sum(xsje for all)"

    /** Where the groups of a level begin; level 0 is a single group of all rows. */
    const std::vector<int> &groupStarts(int level) const;
    Value aggregate(const std::shared_ptr<const Aggregate> &what, int row) const; // for expressions
    /** Whether it belongs to a sparse column and shows nothing here, as the row above says the same. */
    bool repeats(int row, const Item &item) const;

    /** What a property of the layout is like at a row. */
    template <class T> T at(int row, const Property<T> &property) const;
    /** What an object of the layout shows at a row: formatted, and the word for a stored code. */
    QString shown(int row, const Item &item) const;
    /** The same as a value, also where a sparse column shows nothing; the word where there is a code. */
    Value content(int row, const Item &item) const;
    QString lookUpDisplay(int row, int column) const; // the word for a stored code; other values as text

    DataStore *child(const QString &column) const;              // the rows that a drop-down column offers
    void renewChildren() { children.clear(); }                  // they are read again when they are needed
    const DataStore &nested(int row, const Item &report) const; // the rows of a report inside this one

    /** While a report is printed: for page() and pageCount(), and since sparse columns don't rely on the page before.
     */
    void setPage(int page, int count, int firstRow = 0);
    int page() const { return currentPage; }
    int pageCount() const { return pages; }

    // As a model
    int columnCount(const QModelIndex &parent = {}) const override;
    QVariant data(const QModelIndex &index, int role) const override; // text, edited text, alignment, colours
    QVariant headerData(int section, Qt::Orientation orientation, int role) const override;
    bool setData(const QModelIndex &index, const QVariant &value, int role) override; // a text that was typed
    Qt::ItemFlags flags(const QModelIndex &index) const override;

private:
    /** The word that a drop-down column shows for a code, or the code for a word; any other text stands for itself. */
    QString translated(const QString &text, const Column &column, bool toCode) const;
    const QHash<QString, QString> &textsBy(int key, int column) const; // of a column, by those of another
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

    // Column by column, since filters and sums look at few. A row keeps its place there, and the lists below hold
    // places.
    std::vector<std::deque<Value>> cells;
    std::vector<RowState> states;
    std::vector<int> rows, setAside, deleted;
    std::map<int, std::vector<Value>> before; // changed rows, as the database holds them; new ones, as they began
    std::map<int, Value> newKeys;             // that the database gave to inserted rows
    std::vector<Value> asked;                 // the arguments of the last retrieval

    // Worked out when asked for, and forgotten when a row changes
    mutable std::map<int, std::vector<int>> starts;
    mutable std::map<std::pair<int, int>, QHash<QString, QString>> texts;
    mutable std::map<std::shared_ptr<const Aggregate>, std::vector<Value>> aggregates;
    mutable std::map<std::pair<int, const Item *>, std::unique_ptr<DataStore>> reports;

    mutable QHash<QString, Expression> compiled;
    mutable std::map<QString, std::unique_ptr<DataStore>> children;
};

template <class T> T DataStore::at(int row, const Property<T> &property) const
{
    if (!property.expression)
        return property.value;
    const Value value = property.expression.at(*this, row);
    if (value.isNull())
        return property.value;
    if constexpr (std::is_same_v<T, QString>)
        return value.text();
    else
        return fromNumber<T>(value.number().value_or(0).toInteger());
}
