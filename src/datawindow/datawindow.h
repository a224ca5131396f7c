#pragma once
#include "datawindow/datastore.h"
#include "datawindow/printing.h"
#include <QFrame>

class ListView;
class QAbstractItemView;
class QLabel;

/** The widget that shows a DataStore as its dataobject describes: a list to read or to type in, or a report. */
class DataWindow : public QFrame
{
    Q_OBJECT
public:
    explicit DataWindow(QWidget *parent = nullptr);
    void setDataObject(const QString &name) { setDefinition(Definition::load(name)); }
    void setDefinition(Definition definition);
    DataStore &store() const;

    int currentRow() const; // -1: none
    QString currentColumn() const;
    /** Makes a cell the current one and scrolls to it. A row number that is too low or too high means the first or last
     * row; without a column, the current column stays. */
    void setCurrent(int row, const QString &column = {});

    void deleteCurrentRow(); // and gives the list the keyboard focus

    bool isTyping() const; // true if a cell is being edited, or the current row is new and untouched
    void nextColumn();     // moves to the next cell that can be typed in, as Enter does; never adds a row
    /** Stores the text that is being typed, as if the operator had left the cell. Throws InvalidText if the text makes
     * no sense there, such as letters in a number. */
    void acceptText();
    void acceptRows(); // acceptText(), then deletes new rows in which nothing was typed; to be called before a save
    void setReadOnly(bool readOnly);
    /** Shows or hides a column with its heading, its totals and the objects that Item::hiddenWith ties to it. */
    void setColumnVisible(const QString &column, bool visible);
    void setEmptyText(const QString &text); // shown while there are no rows

    /** Calls read(), which reads the rows again, and keeps the current row and the scroll position. If the current row
     * no longer exists, the one in its place becomes current. */
    void refreshWith(const std::function<void()> &read);
    void refresh(); // refreshWith() with the arguments of the last retrieval

    void print(const PageTitle &title = {});                    // on the default printer; without one, into a PDF file
    void print(QPrinter &printer, const PageTitle &title = {}); // on the given printer, which may write a PDF file

signals:
    /** The operator changed the cell, or typed the same number again. Not emitted for DataStore::setItem(). */
    void itemChanged(int row, const QString &column);
    /** The operator typed the same text again. If it is a number, itemChanged is emitted first. */
    void itemRetyped(int row, const QString &column);
    /** Enter was pressed; a text that was being typed is stored, and itemChanged has been emitted for it. Emitted once
     * while the key is held. typed: true if the cell's text is exactly what was typed since the last Enter, neither
     * picked from a list nor changed by the program, which stores "2.50" as 2.5. If nothing is connected to this
     * signal, Enter moves to the next cell that can be typed in. */
    void enterPressed(int row, const QString &column, bool typed = false);
    /** The window is to add a row: Tab was pressed in a list that can be typed in, or typing began while it has no
     * rows. If nothing is connected to this signal, Tab moves to the next cell that can be typed in. */
    void newRowWanted();
    void clicked(int row, const QString &column); // by now the row is the current one; -1: outside the rows
    /** A cell was double-clicked or, in a list that can be typed in, F4 was pressed. -1: on a heading or outside the
     * rows. */
    void doubleClicked(int row, const QString &column);
    void currentRowChanged(int row);
    void columnHovered(const QString &column); // the pointer has moved to a cell of this column

protected:
    bool eventFilter(QObject *, QEvent *event) override;
    void resizeEvent(QResizeEvent *) override;

private:
    void buildView();
    void keepCurrentRow();
    QString columnOf(const QModelIndex &cell) const;
    void beginFirstRow();
    bool takesKey(const QKeyEvent &key); // false if the view is to handle the key

    DataStore *rows;
    QAbstractItemView *view = nullptr;
    ListView *list = nullptr; // the same object as view; null for a report
    QLabel *emptyText;
};
