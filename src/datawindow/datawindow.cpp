#include "datawindow/datawindow.h"
#include "datawindow/listview.h"
#include "datawindow/reportview.h"
#include "datawindow/totalline.h"
#include "runtime/fields.h"
#include <QHeaderView>
#include <QKeyEvent>
#include <QLabel>
#include <QMetaMethod>
#include <QScrollBar>
#include <QVBoxLayout>

DataWindow::DataWindow(QWidget *parent) : QFrame(parent), rows(new DataStore({}, this)), emptyText(new QLabel(this))
{
    emptyText->setAlignment(Qt::AlignCenter);
    emptyText->setTextFormat(Qt::PlainText);
    emptyText->setForegroundRole(QPalette::PlaceholderText);
    emptyText->setAttribute(Qt::WA_TransparentForMouseEvents);
    setFrameShape(StyledPanel);
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
    buildView();
}

void DataWindow::setDefinition(Definition definition)
{
    rows->setDefinition(std::move(definition));
    view->selectionModel()->disconnect(this);
    rows->disconnect(view);
    view->lower(); // makes it the first child: if this widget is deleted now, the old view must go before its rows
    buildView();
}

void DataWindow::buildView()
{
    while (QLayoutItem *old = layout()->takeAt(0)) {
        old->widget()->hide();
        old->widget()->deleteLater(); // not at once: a signal of this view may have led here
        delete old;
    }
    const Definition &d = rows->definition();
    list = d.style == Definition::Grid ? new ListView(*rows) : nullptr;
    view = list ? static_cast<QAbstractItemView *>(list) : new ReportView(*rows);
    layout()->addWidget(view);
    if (list && d.band(u"summary"))
        layout()->addWidget(new TotalLine(*rows, *list));
    setFocusProxy(view);
    view->setMouseTracking(true);
    view->installEventFilter(this);
    view->viewport()->installEventFilter(this);

    connect(view, &QAbstractItemView::clicked, this,
            [this](const QModelIndex &cell) { emit clicked(cell.row(), columnOf(cell)); });
    connect(view, &QAbstractItemView::doubleClicked, this,
            [this](const QModelIndex &cell) { emit doubleClicked(cell.row(), columnOf(cell)); });
    connect(view, &QAbstractItemView::entered, this,
            [this](const QModelIndex &cell) { emit columnHovered(columnOf(cell)); });
    connect(view->selectionModel(), &QItemSelectionModel::currentRowChanged, this,
            [this](const QModelIndex &cell) { emit currentRowChanged(cell.row()); });
    connect(rows, &DataStore::modelReset, view, [this] { keepCurrentRow(); });
    connect(rows, &DataStore::rowsInserted, view, [this] { keepCurrentRow(); });
    connect(rows, &DataStore::rowsRemoved, view, [this] { emptyText->setVisible(rows->rowCount() == 0); });
    if (list) {
        connect(list, &ListView::edited, this,
                [this](const QModelIndex &cell) { emit itemChanged(cell.row(), columnOf(cell)); });
        connect(list, &ListView::retyped, this,
                [this](const QModelIndex &cell) { emit itemRetyped(cell.row(), columnOf(cell)); });
        connect(list->horizontalHeader(), &QHeaderView::sectionDoubleClicked, this,
                [this] { emit doubleClicked(-1, {}); });
    }
    emptyText->raise();
    keepCurrentRow();
}

/** Makes the first row current if no row is, and shows the empty text if there are no rows. */
void DataWindow::keepCurrentRow()
{
    emptyText->setVisible(rows->rowCount() == 0);
    if (currentRow() >= 0)
        return;
    if (rows->rowCount() > 0)
        setCurrent(0);
    else
        emit currentRowChanged(-1);
}

DataStore &DataWindow::store() const { return *rows; }

QString DataWindow::columnOf(const QModelIndex &cell) const
{
    return cell.isValid() ? rows->definition().columns[size_t(cell.column())].name : QString();
}

int DataWindow::currentRow() const { return view->currentIndex().row(); }
QString DataWindow::currentColumn() const { return columnOf(view->currentIndex()); }

void DataWindow::setCurrent(int row, const QString &column)
{
    acceptText();
    const int there = !column.isEmpty()                ? rows->columnOf(column)
                      : view->currentIndex().isValid() ? view->currentIndex().column()
                      : list                           ? list->firstColumn()
                                                       : 0;
    view->setCurrentIndex(rows->index(std::min(std::max(0, row), rows->rowCount() - 1), there));
}

void DataWindow::deleteCurrentRow()
{
    if (currentRow() >= 0)
        rows->deleteRow(currentRow());
    setFocus();
}

bool DataWindow::isTyping() const
{
    return list && (list->indexWidget(list->currentIndex()) || (currentRow() >= 0 && rows->isUntouched(currentRow())));
}

void DataWindow::nextColumn()
{
    if (list)
        list->moveColumn(1);
}

void DataWindow::acceptText()
{
    if (list)
        list->acceptText();
}

void DataWindow::acceptRows()
{
    acceptText();
    for (int row = rows->rowCount() - 1; row >= 0; --row)
        if (rows->isUntouched(row))
            rows->deleteRow(row);
}

void DataWindow::setReadOnly(bool readOnly)
{
    acceptText();
    rows->setReadOnly(readOnly);
}

void DataWindow::setColumnVisible(const QString &column, bool visible)
{
    rows->setColumnVisible(column, visible);
    if (list)
        list->showColumns();
}

void DataWindow::setEmptyText(const QString &text) { emptyText->setText(text); }

void DataWindow::resizeEvent(QResizeEvent *) { emptyText->setGeometry(rect()); }

void DataWindow::refreshWith(const std::function<void()> &read)
{
    const int row = currentRow(), scrolled = view->verticalScrollBar()->value();
    const bool inSight = view->viewport()->rect().intersects(view->visualRect(view->currentIndex()));
    const QModelIndex first = view->indexAt({0, 0});
    const int top = view->visualRect(first).top();
    const std::vector<Value> firstKey = rows->keyOf(first.row());
    const QString column = currentColumn();
    const std::vector<Value> key = rows->keyOf(row);
    read();
    const int same = rows->rowLike(key);
    setCurrent(same < 0 ? row : same, column);
    // The rows stay at the same place on the screen, even if new ones have come in above them: a click that brings the
    // window to the front, and so reads the rows again, must hit the row that it was meant for.
    view->verticalScrollBar()->setValue(scrolled);
    if (const int now = rows->rowLike(firstKey); now >= 0)
        view->verticalScrollBar()->setValue(scrolled + view->visualRect(rows->index(now, first.column())).top() - top);
    if (inSight)
        view->scrollTo(view->currentIndex());
}

void DataWindow::refresh()
{
    refreshWith([this] { rows->retrieveAgain(); });
}

/** True if a word is being composed or is complete; false if the operator has erased it while composing. */
static bool isWord(const QInputMethodEvent &event)
{
    return !event.preeditString().isEmpty() || !event.commitString().isEmpty();
}

bool DataWindow::eventFilter(QObject *object, QEvent *event)
{
    if (event->type() == QEvent::KeyPress && object == view)
        return takesKey(*static_cast<QKeyEvent *>(event));
    if (event->type() == QEvent::InputMethod && object == view && isWord(*static_cast<QInputMethodEvent *>(event)))
        beginFirstRow();
    const bool doubleClick = event->type() == QEvent::MouseButtonDblClick;
    if ((doubleClick || event->type() == QEvent::MouseButtonRelease) && object == view->viewport() &&
        !view->indexAt(static_cast<QMouseEvent *>(event)->pos()).isValid())
        emit doubleClick ? doubleClicked(-1, {}) : clicked(-1, {});
    return false;
}

/** If the list is empty, has the window add a row for the text that is being typed. */
void DataWindow::beginFirstRow()
{
    if (list && !rows->definition().readOnly && rows->rowCount() == 0)
        emit newRowWanted();
}

bool DataWindow::takesKey(const QKeyEvent &key)
{
    static const auto enter = QMetaMethod::fromSignal(&DataWindow::enterPressed);
    static const auto tab = QMetaMethod::fromSignal(&DataWindow::newRowWanted);
    const bool typing = list && !rows->definition().readOnly;
    switch (key.key()) {
    case Qt::Key_F4: // a date or name that is being edited takes F4 itself, to open its calendar or list
        if (!typing || currentRow() < 0)
            return false;
        acceptText();
        emit doubleClicked(currentRow(), currentColumn());
        return true;
    case Qt::Key_Return:
    case Qt::Key_Enter:
        if (key.isAutoRepeat())
            return true; // a held key would otherwise act in the pop-up that its first press has opened
        if (isSignalConnected(enter) && currentRow() >= 0)
            emit enterPressed(currentRow(), currentColumn(), list && list->takeTyped());
        else if (typing)
            nextColumn();
        return true;
    case Qt::Key_Tab:
    case Qt::Key_Backtab: // with Shift
        if (!typing)
            return false;
        if (key.key() == Qt::Key_Tab && isSignalConnected(tab) && !key.modifiers().testFlag(Qt::ControlModifier)) {
            if (!key.isAutoRepeat()) // a held key would otherwise add row after row
                emit newRowWanted();
        } else if (key.modifiers().testFlag(Qt::ControlModifier) ||
                   !list->moveColumn(key.key() == Qt::Key_Tab ? 1 : -1)) {
            focusNextPrevChild(key.key() == Qt::Key_Tab);
        }
        return true;
    default:
        if (isCharacter(key))
            beginFirstRow();
        return false;
    }
}

void DataWindow::print(const PageTitle &title)
{
    acceptText();
    printOnDefaultPrinter(*rows, title);
}

void DataWindow::print(QPrinter &printer, const PageTitle &title)
{
    acceptText();
    ::print(*rows, printer, title);
}
