#include "datawindow/listview.h"
#include "datawindow/celldelegate.h"
#include "datawindow/report.h"
#include "runtime/fields.h"
#include <QApplication>
#include <QComboBox>
#include <QHeaderView>
#include <QInputMethod>
#include <QInputMethodEvent>
#include <QKeyEvent>
#include <QLineEdit>
#include <QScrollBar>
#include <algorithm>

ListView::ListView(DataStore &store) : store(store)
{
    setFrameShape(NoFrame);
    setSelectionBehavior(SelectRows);
    setSelectionMode(SingleSelection);
    setAlternatingRowColors(true);
    setVerticalScrollMode(ScrollPerPixel);
    setHorizontalScrollMode(ScrollPerPixel);
    setWordWrap(false);
    setTabKeyNavigation(false);
    setEditTriggers(AnyKeyPressed | EditKeyPressed);
    secondClick.setSingleShot(true);
    secondClick.setInterval(QApplication::doubleClickInterval());
    connect(&secondClick, &QTimer::timeout, this, &ListView::openClicked);
    verticalHeader()->hide();
    verticalHeader()->setSectionResizeMode(QHeaderView::Fixed);
    verticalHeader()->setDefaultSectionSize(fontMetrics().height() + 6);
    horizontalHeader()->setSectionsMovable(true);
    horizontalHeader()->setHighlightSections(false);

    connect(horizontalHeader(), &QHeaderView::sectionMoved, this, &ListView::placeColumns);
    connect(horizontalHeader(), &QHeaderView::sectionResized, this,
            [this](int column, int, int width) { resized(column, width); });

    auto *delegate = new CellDelegate(this);
    setItemDelegate(delegate);
    connect(delegate, &CellDelegate::editorLeft, this, [this](const QModelIndex &cell, const QString &text) {
        typed = {cell, text};
        repeated = !text.isEmpty() && text == cell.data(Qt::EditRole) ? cell : QModelIndex();
    });
    connect(delegate, &CellDelegate::stored, this, [this](const QModelIndex &cell) { changed = cell; });
    setModel(&store); // last, since each setting of a header visits all rows of the model
    showColumns();
}

void ListView::showColumns()
{
    const Definition &d = store.definition();
    if (d.style != Definition::Grid) // a report has replaced the list, and this view is about to be deleted
        return;
    settingWidths = true; // hiding a column also calls resized()
    for (int column = 0; column < store.columnCount(); ++column)
        setColumnHidden(column, !d.field(column) || !d.isShown(*d.field(column)));
    scale = std::max(readableScale(), double(viewport()->width()) / std::max(1, designWidth()));
    int left = 0;
    for (int i = 0; i < store.columnCount(); ++i) {
        const int column = horizontalHeader()->logicalIndex(i);
        if (isColumnHidden(column))
            continue;
        const int right = left + d.field(column)->width.value;
        setColumnWidth(column, int(right * scale) - int(left * scale)); // rounds the edges, so that no gap remains
        left = right;
    }
    settingWidths = false;
    placeColumns();
}

int ListView::designWidth() const
{
    int width = 0;
    for (int column = 0; column < store.columnCount(); ++column)
        width += isColumnHidden(column) ? 0 : store.definition().field(column)->width.value;
    return width;
}

/** Returns the scale at which texts fit their columns. Dataobjects are designed for a font of 12 pixels. */
double ListView::readableScale() const
{
    return pixelsOf(store.definition().units).first * std::max(1.0, fontInfo().pixelSize() / 12.0);
}

QSize ListView::sizeHint() const
{
    return {int(designWidth() * readableScale()) + verticalScrollBar()->sizeHint().width(),
            horizontalHeader()->sizeHint().height() + 12 * verticalHeader()->defaultSectionSize()};
}

void ListView::resizeEvent(QResizeEvent *event)
{
    QTableView::resizeEvent(event);
    showColumns();
}

void ListView::resized(int column, int width)
{
    if (settingWidths || isColumnHidden(column))
        return;
    for (Item *item : store.itemsOf(column))
        item->width = qRound(width / scale);
    placeColumns();
}

/** Moves the dataobject's columns to where the operator has dragged them, for prints and exports. */
void ListView::placeColumns()
{
    int x = 1; // a pixel for each grid line
    for (int i = 0; i < store.columnCount(); ++i) {
        const int column = horizontalHeader()->logicalIndex(i);
        if (isColumnHidden(column))
            continue;
        for (Item *item : store.itemsOf(column))
            item->x = x;
        x += store.definition().field(column)->width.value + 1;
    }
}

void ListView::acceptText()
{
    if (QWidget *editor = indexWidget(currentIndex())) { // the field of the open cell
        endComposing(*this);
        if (auto *edit = qobject_cast<QLineEdit *>(editor); edit && edit->isModified())
            requireValidText(*edit);
        commitData(editor);
        closeEditor(editor, QAbstractItemDelegate::NoHint);
    }
}

/** Returns the columns that can be typed in, in the order in which Enter passes them. */
static std::vector<int> typingOrder(const ListView &list, const Definition &definition)
{
    std::vector<int> order;
    for (int column = 0; column < int(definition.columns.size()); ++column)
        if (definition.columns[size_t(column)].tab > 0 && !list.isColumnHidden(column))
            order.push_back(column);
    std::ranges::stable_sort(order, {}, [&](int column) { return definition.columns[size_t(column)].tab; });
    return order;
}

int ListView::firstColumn() const
{
    const std::vector<int> order = typingOrder(*this, store.definition());
    return order.empty() ? horizontalHeader()->logicalIndexAt(0) : order.front();
}

bool ListView::moveColumn(int step)
{
    acceptText();
    const std::vector<int> order = typingOrder(*this, store.definition());
    const QModelIndex current = currentIndex();
    if (order.empty() || !current.isValid())
        return false;
    const int count = int(order.size()), last = store.rowCount() * count - 1;
    const auto here = std::ranges::find(order, current.column());
    const int place = here == order.end() ? current.row() * count // from a read-only column to the row's start
                                          : current.row() * count + int(here - order.begin()) + step;
    if (place < 0 || place > last)
        return false;
    setCurrentIndex(store.index(place / count, order[size_t(place % count)]));
    return true;
}

bool ListView::takeTyped()
{
    const auto [cell, text] = std::exchange(typed, {});
    // The program may have replaced the typed text since then.
    return !text.isEmpty() && cell == currentIndex() && text == cell.data(Qt::EditRole);
}

// Edits are reported only after the table has closed the editor, since the receiver may delete the row.

void ListView::closeEditor(QWidget *editor, QAbstractItemDelegate::EndEditHint hint)
{
    QTableView::closeEditor(editor, hint);
    reportEdit();
}

bool ListView::edit(const QModelIndex &index, EditTrigger trigger, QEvent *event)
{
    secondClick.stop();
    const bool afterDoubleClick = std::exchange(lastTrigger, trigger) == DoubleClicked;
    const bool done = QTableView::edit(index, trigger, event);
    reportEdit(); // a check box has been changed by now, without an editor
    if (done || trigger != SelectedClicked || afterDoubleClick || !index.flags().testFlag(Qt::ItemIsEditable))
        return done;
    secondClick.start(); // a click on the current cell opens it, unless a double click follows
    return true;
}

void ListView::openClicked()
{
    if (!hasFocus() || QGuiApplication::mouseButtons() || !currentIndex().isValid())
        return; // the operator has gone on to another field, button or window
    QTableView::edit(currentIndex());
    if (auto *box = qobject_cast<QComboBox *>(indexWidget(currentIndex())))
        box->showPopup();
}

void ListView::reportEdit()
{
    if (const QPersistentModelIndex cell = std::exchange(changed, {}); cell.isValid())
        emit edited(cell);
    if (const QPersistentModelIndex cell = std::exchange(repeated, {}); cell.isValid())
        emit retyped(cell);
}

/** Keeps the current row selected at a click below the rows, since buttons and keys still act on it. */
QItemSelectionModel::SelectionFlags ListView::selectionCommand(const QModelIndex &index, const QEvent *event) const
{
    return index.isValid() ? QTableView::selectionCommand(index, event) : QItemSelectionModel::NoUpdate;
}

/** Stores the text of the open cell before a click elsewhere. If the text makes no sense, acceptText() throws, and the
 * operator stays in the cell. */
void ListView::mousePressEvent(QMouseEvent *event)
{
    acceptText();
    QTableView::mousePressEvent(event);
}

/** Pastes into the current cell even if it isn't open; the text is replaced, as by typing. */
void ListView::keyPressEvent(QKeyEvent *event)
{
    if (!event->matches(QKeySequence::Paste))
        return QTableView::keyPressEvent(event);
    edit(currentIndex(), EditKeyPressed, event);
    if (QWidget *opened = indexWidget(currentIndex()))
        QCoreApplication::sendEvent(opened, event);
}

/** Takes a word from an input method. If the cell isn't open yet, it opens, and the word replaces its text; QTableView
 * alone would open the cell and lose the word. */
void ListView::inputMethodEvent(QInputMethodEvent *event)
{
    QWidget *composed = event->commitString().isEmpty() ? nullptr : indexWidget(currentIndex());
    if (composed) // QTableView would set the focus only after this word, and so end the next one
        composed->setFocus(Qt::PopupFocusReason); // the operator is typing there already, see isRealFocusChange()
    QTableView::inputMethodEvent(event);
    QWidget *opened = indexWidget(currentIndex());
    if (opened && !composed && !event->commitString().isEmpty())
        QCoreApplication::sendEvent(opened, event);
}

/** Searches only while no cell is open. An input method may send its first word again when the cell gets the focus; the
 * search would then leave the row. */
void ListView::keyboardSearch(const QString &text)
{
    if (!indexWidget(currentIndex()))
        QTableView::keyboardSearch(text);
}

void ListView::currentChanged(const QModelIndex &current, const QModelIndex &previous)
{
    QTableView::currentChanged(current, previous);
    QGuiApplication::inputMethod()->update(Qt::ImEnabled);
}

/** Allows input methods in text cells, and in an empty list, where a word begins the first row. In a number cell, the
 * word would replace the number and then be lost. */
QVariant ListView::inputMethodQuery(Qt::InputMethodQuery query) const
{
    if (query != Qt::ImEnabled)
        return QTableView::inputMethodQuery(query);
    const Definition &d = store.definition();
    const QModelIndex cell = currentIndex();
    return cell.isValid() ? cell.flags().testFlag(Qt::ItemIsEditable) &&
                                d.columns[size_t(cell.column())].type.kind == DataType::Text
                          : !d.readOnly;
}
