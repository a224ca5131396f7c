#pragma once
#include "datawindow/datastore.h"
#include <QTableView>

/** A list to read or to type in. Typing replaces the current cell; F2 or a second click edits what is there. */
class ListView : public QTableView
{
    Q_OBJECT
public:
    explicit ListView(DataStore &store);
    void acceptText();
    int firstColumn() const; // where typing a row begins
    void nextColumn();
    void showColumns(); // as the dataobject says now which are seen, and how wide

signals:
    void edited(const QModelIndex &cell); // by the operator; the cell's editor has closed by then

protected:
    void closeEditor(QWidget *editor, QAbstractItemDelegate::EndEditHint hint) override;
    bool edit(const QModelIndex &index, EditTrigger trigger, QEvent *event) override;
    void inputMethodEvent(QInputMethodEvent *event) override;

private:
    void reportEdit();

    DataStore &store;
    QPersistentModelIndex changed; // not reported yet
};
