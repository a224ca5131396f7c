#pragma once
#include "datawindow/datastore.h"
#include <QTableView>
#include <QTimer>

/** A list to read or to type in. Typing replaces the text of the current cell; F2 or a second click edits it. */
class ListView : public QTableView
{
    Q_OBJECT
public:
    explicit ListView(DataStore &store);
    void acceptText();       // stores the text of the open cell; throws InvalidText if it makes no sense there
    int firstColumn() const; // the column in which typing a row begins
    /** Moves to the next cell that can be typed in (step 1) or the one before (-1). Returns false if there is none. */
    bool moveColumn(int step);
    /** True if the current cell holds a text that was typed, not picked from a list, since the last call. */
    bool takeTyped();
    void showColumns(); // shows and hides columns as the dataobject says, and spreads them over the view's width
    void keyboardSearch(const QString &text) override;
    QSize sizeHint() const override; // room for the visible columns and a dozen rows

signals:
    // Emitted after the cell's editor has closed; both, edited() first, if the same number was typed again.
    void edited(const QModelIndex &cell);  // the operator changed the cell, or typed the same number again
    void retyped(const QModelIndex &cell); // the operator typed the same text again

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
    int designWidth() const; // the width of the visible columns in the dataobject's units
    double readableScale() const;

    DataStore &store;
    double scale = 1;           // pixels for each of the dataobject's units
    bool settingWidths = false; // true while showColumns() sets the widths, not the operator by hand
    // Opens a cell after a second click on it, unless that turns out to be a double click. QTableView has such a delay,
    // too, but loses the keys that are pressed during it.
    QTimer secondClick;
    EditTrigger lastTrigger = NoEditTriggers;
    QPersistentModelIndex changed, repeated;         // the cells for the next edited() and retyped()
    std::pair<QPersistentModelIndex, QString> typed; // the cell and text for takeTyped()
};
