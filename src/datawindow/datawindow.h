#pragma once
#include "datawindow/datastore.h"
#include <QWidget>

class QPrinter;

/** Shows a DataStore as its dataobject says: a list to read or to type in, or a report. */
class DataWindow : public QWidget
{
    Q_OBJECT
public:
    explicit DataWindow(QWidget *parent = nullptr);
    void setDataObject(const QString &name);
    DataStore &store() const;

    int currentRow() const; // -1: none
    QString currentColumn() const;
    void setCurrent(int row, const QString &column = {}); // scrolls there; without a column the current one stays

    void nextColumn(); // what Enter does while typing a list: to the next column, and never adds a row
    void acceptText(); // what is being typed becomes data, as if the operator had left the cell
    void setReadOnly(bool readOnly);
    void setColumnVisible(const QString &column, bool visible);

    void print();                  // on the default printer; says so when there is none
    void print(QPrinter &printer); // also into a PDF file

signals:
    void itemChanged(int row, const QString &column);  // the operator changed the cell; setItem is silent
    void enterPressed(int row, const QString &column); // after itemChanged; not for a held key
    void tabPressed();
    void clicked(int row, const QString &column); // the row is current by then; -1: beside the rows
    void doubleClicked(int row, const QString &column);
    void currentRowChanged(int row);
    void columnHovered(const QString &column); // the pointer is over a cell of that column
};
