#include "temp/barcodelist.h"
#include "runtime/sqlca.h"
#include <QShortcut>

using namespace Qt::StringLiterals;

BarcodeList::BarcodeList(QWidget *parent) : DataWindow(parent)
{
    setDataObject(u"dw_commod_sptm_temp"_s);
    connect(this, &DataWindow::enterPressed, this, [this](int row) {
        if (row == store().rowCount() - 1)
            store().insertRow();
        nextColumn();
        emit countChanged(countText());
    });
    connect(this, &DataWindow::itemChanged, this, &BarcodeList::keepRoom);
    connect(this, &DataWindow::clicked, this, [this](int row) {
        if (row < 0) // below all rows
            goToFreeRow();
    });
    const auto deleteCurrent = [this] {
        if (currentRow() < store().rowCount() - 1) // the free row stays
            store().deleteRow(currentRow());
    };
    new QShortcut(Qt::Key_Delete, this, deleteCurrent, Qt::WidgetWithChildrenShortcut);
    connect(&store(), &DataStore::rowsRemoved, this, &BarcodeList::keepRoom, Qt::QueuedConnection);
    keepRoom();
}

void BarcodeList::keepRoom()
{
    const int last = store().rowCount() - 1;
    if (last < 0 || !store().text(last, u"sptm"_s).isEmpty())
        store().insertRow();
    emit countChanged(countText());
}

void BarcodeList::read(const Value &product)
{
    store().retrieve({product});
    goToFreeRow();
}

void BarcodeList::goToFreeRow()
{
    keepRoom();
    setCurrent(store().rowCount() - 1);
}

void BarcodeList::write(const QString &spmc, const QString &spbh)
{
    for (int row = store().rowCount() - 1; row >= 0; --row)
        if (store().text(row, u"sptm"_s).isEmpty())
            store().deleteRow(row);
    for (int row = 0; row < store().rowCount(); ++row) {
        store().setItem(row, u"spmc"_s, spmc);
        store().setItem(row, u"spbh"_s, spbh);
        store().setItem(row, u"idbh"_s, row + 1);
    }
    store().update();
    SQLCA.execute(u"UPDATE commod_sptm SET (splb, ggxh, spdw, spys, spjj) = (SELECT splb, ggxh, spdw, spys, spjj "
                  "FROM commod WHERE spmc = ? AND spbh IS ?) WHERE spmc = ? AND spbh IS ?"_s,
                  spmc, spbh, spmc, spbh);
}

QString BarcodeList::countText() const { return u"当前共  %1  行条形码"_s.arg(store().rowCount() - 1); }
