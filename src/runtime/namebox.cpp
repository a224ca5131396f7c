#include "runtime/namebox.h"
#include <QApplication>
#include <QCollator>
#include <QCompleter>
#include <QCoreApplication>
#include <QInputMethod>
#include <QInputMethodQueryEvent>
#include <QKeyEvent>
#include <QLineEdit>
#include <QListView>
#include <QMouseEvent>
#include <QScreen>
#include <QStringListModel>
#include <QWindow>

QStringList inNameOrder(const QStringList &texts)
{
    static const QCollator pinyin(QLocale(QLocale::Chinese, QLocale::China));
    std::vector<std::pair<QCollatorSortKey, QString>> keys;
    keys.reserve(size_t(texts.size()));
    for (const QString &text : texts)
        keys.emplace_back(pinyin.sortKey(text), text);
    std::sort(keys.begin(), keys.end(), [](const auto &a, const auto &b) {
        const int order = a.first.compare(b.first);
        return order < 0 || (order == 0 && a.second < b.second);
    });
    QStringList ordered;
    ordered.reserve(texts.size());
    for (const auto &[key, text] : keys)
        ordered << text;
    return ordered;
}

NameBox::NameBox(QWidget *parent) : QComboBox(parent), list(new QListView)
{
    setEditable(true);
    setInsertPolicy(NoInsert);
    // When the focus leaves the field, QComboBox would take typed text for a choice from the list, and "abc" for "ABC".
    disconnect(lineEdit(), &QLineEdit::editingFinished, this, nullptr);
    setSizeAdjustPolicy(AdjustToMinimumContentsLengthWithIcon); // measuring thousands of names would take long
    list->setUniformItemSizes(true);
    completer()->setCompletionMode(QCompleter::PopupCompletion);
    completer()->setFilterMode(Qt::MatchContains);
    completer()->setMaxVisibleItems(12);
    completer()->setPopup(list);
    list->setTextElideMode(Qt::ElideMiddle); // names often differ at the end, where sizes and colours stand
    offer(new QStringListModel(this), 0);
    connect(lineEdit(), &QLineEdit::textEdited, list, &QListView::scrollToTop, Qt::QueuedConnection);
    connect(lineEdit(), &QLineEdit::textEdited, this, &NameBox::fitList, Qt::QueuedConnection);
    // The field shows the name that the arrow keys have reached, but Qt marks its text as not modified by the operator.
    connect(
        completer(), qOverload<const QString &>(&QCompleter::highlighted), this,
        [this] { lineEdit()->setModified(true); }, Qt::QueuedConnection);
}

/** Deletes the list while the box is still intact: a list that has just closed may still be the active window, and
 * gives the focus back when it is deleted. */
NameBox::~NameBox() { setCompleter(nullptr); }

void NameBox::offer(const QStringList &names) { offer(new QStringListModel(inNameOrder(names), this), 0); }

void NameBox::offer(QAbstractItemModel *names, int column)
{
    const QString text = currentText();
    setModel(names);
    setModelColumn(column);
    setCurrentIndex(-1);
    setEditText(text);
    // setModel() has made QCompleter detach the list from its parent and put its own event filter before this box's.
    list->setParent(lineEdit(), Qt::Popup);
    list->installEventFilter(this);
}

/** Makes the list wide enough for the names in it, since the field may be a narrow cell. Very long names are shortened
 * in the middle: a wider list would cover the quantities, and leave the screen. */
void NameBox::fitList()
{
    const int room = std::clamp(screen()->geometry().right() - mapToGlobal(QPoint()).x(), 200, 340);
    const QAbstractItemModel &names = *completer()->completionModel();
    int longest = 0;
    for (int row = std::min(names.rowCount(), 100) - 1; row >= 0; --row) { // measuring thousands would take long
        const QString name = names.index(row, modelColumn()).data().toString();
        longest = std::max(longest, fontMetrics().horizontalAdvance(name));
    }
    list->setFixedWidth(std::max(width(), std::clamp(longest + 40, 200, room))); // 40: margins and a scroll bar
}

void NameBox::showPopup()
{
    completer()->setCompletionPrefix({});
    fitList();
    completer()->complete();
    if (completer()->setCurrentRow(findText(currentText())))
        list->selectionModel()->setCurrentIndex(completer()->currentIndex(), QItemSelectionModel::NoUpdate);
}

/** Translates the position of the field's cursor for the input method, which shows its characters there. While the list
 * is open, the input method takes the position as one in the list's window. */
void NameBox::placeCursor(QInputMethodQueryEvent &query) const
{
    const QPoint taken = QGuiApplication::inputMethod()->inputItemTransform().map(QPoint());
    const QPoint field = list->mapFromGlobal(lineEdit()->mapToGlobal(QPoint()));
    query.setValue(Qt::ImCursorRectangle, query.value(Qt::ImCursorRectangle).toRect().translated(field - taken));
}

/**
 * Closes the list and passes a click beside it on to the control that the operator has clicked. Qt would only close the
 * list, and what he types next would still go into this field: "cup" and the quantity 3 would become a product "cup3".
 */
void NameBox::passOn(const QMouseEvent &click)
{
    list->setAttribute(Qt::WA_NoMouseReplay); // on some desktops Qt would pass the click on, too
    list->hide();
    const QPointF place = click.globalPosition();
    QWidget *clicked = QApplication::widgetAt(place.toPoint());
    if (!clicked || clicked->window() != window() || clicked == this || isAncestorOf(clicked))
        return;
    QWindow *below = window()->windowHandle();
    QMouseEvent passed(click.type(), below->mapFromGlobal(place), place, click.button(), click.buttons(),
                       click.modifiers());
    passed.setTimestamp(click.timestamp()); // so that a second click makes it a double click
    QCoreApplication::sendEvent(below, &passed);
}

/**
 * Filters the events of the open list, which has the keyboard although the operator types into the field.
 * What an input method composes is passed on to the field. Enter and Tab close the list and are then passed on to the
 * box, so that they work as if no list was open; QCompleter would hide them from the box's FieldEvents.
 */
bool NameBox::eventFilter(QObject *object, QEvent *event)
{
    if (event->type() == QEvent::InputMethodQuery) {
        QCoreApplication::sendEvent(lineEdit(), event);
        placeCursor(*static_cast<QInputMethodQueryEvent *>(event));
        return true;
    }
    if (event->type() == QEvent::InputMethod) {
        QCoreApplication::sendEvent(this, event);
        return true;
    }
    if (event->type() == QEvent::ShortcutOverride && static_cast<QKeyEvent *>(event)->modifiers() & Qt::AltModifier)
        list->hide(); // otherwise text typed after another field's Alt+letter would still go into this one
    if (event->type() == QEvent::MouseButtonPress && object == list) {
        passOn(*static_cast<QMouseEvent *>(event));
        return true;
    }
    const int key = event->type() == QEvent::KeyPress ? static_cast<QKeyEvent *>(event)->key() : 0;
    const bool enter = key == Qt::Key_Return || key == Qt::Key_Enter;
    if (!enter && key != Qt::Key_Tab && key != Qt::Key_Backtab)
        return QComboBox::eventFilter(object, event);
    list->hide();
    if (enter && list->selectionModel()->hasSelection()) { // a name was chosen with the arrow keys
        lineEdit()->setModified(false);
        emit completer()->activated(currentText());
    }
    QCoreApplication::sendEvent(this, event);
    return true;
}

void NameBox::inputMethodEvent(QInputMethodEvent *event)
{
    // A click on a name in the list also commits the word that is being composed. It is dropped: the name replaces it.
    const bool picks = QGuiApplication::mouseButtons() && list->underMouse();
    if (!picks)
        QComboBox::inputMethodEvent(event);
}

void NameBox::keyPressEvent(QKeyEvent *event)
{
    if (event->key() == Qt::Key_Up || event->key() == Qt::Key_Down)
        showPopup(); // QComboBox would change the name without showing the list
    else
        QComboBox::keyPressEvent(event);
}

void NameBox::wheelEvent(QWheelEvent *event) { event->ignore(); } // the wheel scrolls the table around the field
