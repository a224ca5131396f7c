#pragma once
#include "datawindow/datastore.h"
#include "datawindow/printing.h"
#include <QFrame>

class ListView;
class QAbstractItemView;
class QLabel;

/** Shows a DataStore as its dataobject says: a list to read or to type in, or a report. */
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
    /** Scrolls there, or to the first or last row if there is none. Without a column the current one stays. */
    void setCurrent(int row, const QString &column = {});

    void deleteCurrentRow(); // the keyboard stays in the list

    bool isTyping() const; // a cell is open, or the row was just begun
    void nextColumn();     // what Enter does while typing a list: to the next column, and never adds a row
    /** What is being typed becomes data, as if the operator had left the cell. See requireSense() for nonsense. */
    void acceptText();
    void acceptRows(); // the same before a list is stored or grows: a row in which nothing was typed is none
    void setReadOnly(bool readOnly);
    /** With its heading, its total and whatever else belongs to it. */
    void setColumnVisible(const QString &column, bool visible);
    void setEmptyText(const QString &text); // stands here while there are no rows

    /** Runs what reads the rows again. The current one stays current, or the one that comes into its place, and the
     * list stays where it was scrolled to. */
    void renew(const std::function<void()> &read);
    void refresh(); // the same with what was retrieved last

    void print(const PageTitle &title = {});                    // on the default printer; says so when there is none
    void print(QPrinter &printer, const PageTitle &title = {}); // also into a PDF file

signals:
    /** The operator changed the cell, or typed the number that was there; setItem is silent. */
    void itemChanged(int row, const QString &column);
    void itemRetyped(int row, const QString &column); // he typed the text that was there
    /** After itemChanged; not for a held key. typed: for the first time on what was typed there, not picked. */
    void enterPressed(int row, const QString &column, bool typed = false);
    /** While typing a list, also when typing begins in an empty one. Enter and Tab go to the next column where nobody
     * listens to them. */
    void tabPressed();
    void clicked(int row, const QString &column); // the row is current by then; -1: beside the rows
    /** Also F4, while typing a list. -1: on a heading or beside the rows. */
    void doubleClicked(int row, const QString &column);
    void currentRowChanged(int row);
    void columnHovered(const QString &column); // the pointer is over a cell of that column

protected:
    bool eventFilter(QObject *, QEvent *event) override;
    void resizeEvent(QResizeEvent *) override;

private:
    void buildView();
    void keepCurrentRow();
    QString columnOf(const QModelIndex &cell) const;
    void beginFirstRow();
    bool takesKey(const QKeyEvent &key); // false: it does what it does everywhere

    DataStore *rows;
    QAbstractItemView *view = nullptr;
    ListView *list = nullptr; // the view, unless it is a report
    QLabel *emptyText;
};
