#include "datawindow/datawindow.h"
#include <QTableView>
#include <QVBoxLayout>

DataWindow::DataWindow(QWidget *parent) : QWidget(parent)
{
    auto *table = new QTableView;
    table->setModel(new DataStore({}, this));
    (new QVBoxLayout(this))->addWidget(table);
}

void DataWindow::setDataObject(const QString &name) { store().setDataObject(name); }
DataStore &DataWindow::store() const { return *findChild<DataStore *>(); }
int DataWindow::currentRow() const { return findChild<QTableView *>()->currentIndex().row(); }
QString DataWindow::currentColumn() const { return {}; }
void DataWindow::setCurrent(int row, const QString &) { findChild<QTableView *>()->selectRow(row); }
void DataWindow::nextColumn() {}
void DataWindow::acceptText() {}
void DataWindow::setReadOnly(bool) {}
void DataWindow::setColumnVisible(const QString &, bool) {}
void DataWindow::print() {}
void DataWindow::print(QPrinter &) {}
