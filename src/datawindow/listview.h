#pragma once
#include "datawindow/datastore.h"
#include <QTableView>
#include <QTimer>

/** A list to read or to type in. Typing replaces the current cell; F2 or a second click edits what is there. */
class ListView : public QTableView
{
    Q_OBJECT
public:
    explicit ListView(DataStore &store);
    void acceptText();       // see requireSense() for a text that makes no sense in its cell
    int firstColumn() const; // where typing a row begins
    /** 1: to the next cell that can be typed in, -1: back. False: there is none. */
    bool moveColumn(int step);
    bool takeTyped();   // whether the current cell holds what was typed there since it was asked last
    void showColumns(); // those that the dataobject shows now; they share the width of the view
    void keyboardSearch(const QString &text) override;
    QSize sizeHint() const override; // room for these columns and a dozen rows

signals:
    // By the operator; the cell's editor has closed by then.
    void edited(const QModelIndex &cell);
    void retyped(const QModelIndex &cell); // to the same text

protected:
    void closeEditor(QWidget *editor, QAbstractItemDelegate::EndEditHint hint) override;
    bool edit(const QModelIndex &index, EditTrigger trigger, QEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void inputMethodEvent(QInputMethodEvent *event) override;
    QVariant inputMethodQuery(Qt::InputMethodQuery query) const override;
    void currentChanged(const QModelIndex &current, const QModelIndex &previous) override;
    QItemSelectionModel::SelectionFlags selectionCommand(const QModelIndex &index, const QEvent *event) const override;

private:
    void openClicked();
    void reportEdit();
    void resized(int column, int width);
    void placeColumns();
    int designWidth() const; // of the visible columns
    double readableScale() const;

    DataStore &store;
    double scale = 1; // of the dataobject's widths
    bool sharing = false;
    // Opens the clicked cell, unless it was half a double click. Qt's own delay swallows the keys pressed meanwhile.
    QTimer secondClick;
    EditTrigger lastTrigger = NoEditTriggers;
    QPersistentModelIndex changed, repeated;         // not reported yet
    std::pair<QPersistentModelIndex, QString> typed; // not asked for yet
};
