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
    connect(delegate, &CellDelegate::left, this, [this](const QModelIndex &cell, const QString &text) {
        typed = {cell, text};
        repeated = !text.isEmpty() && text == cell.data(Qt::EditRole) ? cell : QModelIndex();
    });
    connect(delegate, &CellDelegate::stored, this, [this](const QModelIndex &cell) { changed = cell; });
    setModel(&store); // last: each setting of a heading visits all its rows
    showColumns();
}

void ListView::showColumns()
{
    const Definition &d = store.definition();
    if (d.style != Definition::Grid)
        return;     // the window shows a report now, and this list is about to go
    sharing = true; // hiding a column resizes it, too
    for (int column = 0; column < store.columnCount(); ++column)
        setColumnHidden(column, !d.field(column) || !d.isShown(*d.field(column)));
    scale = std::max(readableScale(), double(viewport()->width()) / std::max(1, designWidth()));
    int left = 0;
    for (int i = 0; i < store.columnCount(); ++i) {
        const int column = horizontalHeader()->logicalIndex(i);
        if (isColumnHidden(column))
            continue;
        const int right = left + d.field(column)->width.value;
        setColumnWidth(column, int(right * scale) - int(left * scale));
        left = right;
    }
    sharing = false;
    placeColumns();
}

int ListView::designWidth() const
{
    int width = 0;
    for (int column = 0; column < store.columnCount(); ++column)
        width += isColumnHidden(column) ? 0 : store.definition().field(column)->width.value;
    return width;
}

/** Dataobjects are drawn for a font of 12 pixels. */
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
    if (sharing || isColumnHidden(column))
        return;
    for (Item *item : store.itemsOf(column))
        item->width = qRound(width / scale);
    placeColumns();
}

/** Prints and exports follow the screen: the dataobject's columns stand as the operator has arranged them. */
void ListView::placeColumns()
{
    int x = 1;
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
    if (QWidget *editor = indexWidget(currentIndex())) {
        endComposing(*this);
        if (auto *edit = qobject_cast<QLineEdit *>(editor); edit && edit->isModified())
            requireSense(*edit);
        commitData(editor);
        closeEditor(editor, QAbstractItemDelegate::NoHint);
    }
}

/** The columns that can be typed in, in the order in which Enter passes them. */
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
    const int place = here == order.end() ? current.row() * count // a column that isn't passed
                                          : current.row() * count + int(here - order.begin()) + step;
    if (place < 0 || place > last)
        return false;
    setCurrentIndex(store.index(place / count, order[size_t(place % count)]));
    return true;
}

bool ListView::takeTyped()
{
    const auto [cell, text] = std::exchange(typed, {});
    return !text.isEmpty() && cell == currentIndex() && text == cell.data(Qt::EditRole); // it may have been replaced
}

// What was edited is reported when the table has finished with its editor: whoever hears of it may delete the row.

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
    reportEdit(); // of a check box, which has no editor
    if (done || trigger != SelectedClicked || afterDoubleClick || !index.flags().testFlag(Qt::ItemIsEditable))
        return done;
    secondClick.start();
    return true;
}

void ListView::openClicked()
{
    if (!isActiveWindow() || !currentIndex().isValid())
        return; // it has turned out a double click that opened another window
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

/** A click below the rows leaves the current one marked: it is still the one that buttons and keys work on. */
QItemSelectionModel::SelectionFlags ListView::selectionCommand(const QModelIndex &index, const QEvent *event) const
{
    return index.isValid() ? QTableView::selectionCommand(index, event) : QItemSelectionModel::NoUpdate;
}

/** A click elsewhere takes the text of the cell that is being edited, or leads back to it. */
void ListView::mousePressEvent(QMouseEvent *event)
{
    acceptText();
    QTableView::mousePressEvent(event);
}

/** What is pasted replaces the current cell, as typing does. */
void ListView::keyPressEvent(QKeyEvent *event)
{
    if (!event->matches(QKeySequence::Paste))
        return QTableView::keyPressEvent(event);
    edit(currentIndex(), EditKeyPressed, event);
    if (QWidget *opened = indexWidget(currentIndex()))
        QCoreApplication::sendEvent(opened, event);
}

/** A word that wasn't composed in the cell replaces its text. QTableView would open the cell and lose the word. */
void ListView::inputMethodEvent(QInputMethodEvent *event)
{
    QWidget *composed = event->commitString().isEmpty() ? nullptr : indexWidget(currentIndex());
    if (composed) // QTableView would do it, too, and end the next word, which may have been begun
        composed->setFocus(Qt::PopupFocusReason);
    QTableView::inputMethodEvent(event);
    QWidget *opened = indexWidget(currentIndex());
    if (opened && !composed && !event->commitString().isEmpty())
        QCoreApplication::sendEvent(opened, event);
}

/** Not from an open cell: an input method may repeat its first word when the cell gets the keyboard. */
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

/** Only texts are composed, but also the one that begins the first row. In a number a word would take its place, and
 * vanish. */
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
