#include "runtime/namebox.h"
#include <QCollator>
#include <QCompleter>
#include <QCoreApplication>
#include <QGuiApplication>
#include <QInputMethod>
#include <QInputMethodQueryEvent>
#include <QKeyEvent>
#include <QLineEdit>
#include <QListView>
#include <QStringListModel>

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
    // QComboBox would take typed text for a choice when the field is left, and "abc" for a known "ABC".
    disconnect(lineEdit(), &QLineEdit::editingFinished, this, nullptr);
    setSizeAdjustPolicy(AdjustToMinimumContentsLengthWithIcon); // measuring all names takes long
    list->setUniformItemSizes(true);
    completer()->setCompletionMode(QCompleter::PopupCompletion);
    completer()->setFilterMode(Qt::MatchContains);
    completer()->setMaxVisibleItems(12);
    completer()->setPopup(list);
    offer(new QStringListModel(this), 0);
    connect(lineEdit(), &QLineEdit::textEdited, list, &QListView::scrollToTop, Qt::QueuedConnection);
    // The field shows the name that the arrow keys have reached, but as if the program had written it there.
    connect(
        completer(), qOverload<const QString &>(&QCompleter::highlighted), this,
        [this] { lineEdit()->setModified(true); }, Qt::QueuedConnection);
}

/** Its list goes first, while all else stands: it may still be the active window, though it has closed. */
NameBox::~NameBox() { setCompleter(nullptr); }

void NameBox::offer(const QStringList &names) { offer(new QStringListModel(inNameOrder(names), this), 0); }

void NameBox::offer(QAbstractItemModel *names, int column)
{
    const QString text = currentText();
    setModel(names);
    setModelColumn(column);
    setCurrentIndex(-1);
    setEditText(text);
    // QCompleter has just taken its list anew: without a parent, and with its own event filter in front.
    list->setParent(lineEdit(), Qt::Popup);
    list->installEventFilter(this);
}

void NameBox::showPopup()
{
    completer()->setCompletionPrefix({});
    completer()->complete();
    if (completer()->setCurrentRow(findText(currentText())))
        list->selectionModel()->setCurrentIndex(completer()->currentIndex(), QItemSelectionModel::NoUpdate);
}

/** The input method shows its characters at the field's cursor, which it takes for the list's. */
void NameBox::placeCursor(QInputMethodQueryEvent &query) const
{
    const QPoint taken = QGuiApplication::inputMethod()->inputItemTransform().map(QPoint());
    const QPoint field = list->mapFromGlobal(lineEdit()->mapToGlobal(QPoint()));
    query.setValue(Qt::ImCursorRectangle, query.value(Qt::ImCursorRectangle).toRect().translated(field - taken));
}

/** A key that leaves the field does so from the list, too. QCompleter would keep it from whoever watches the field. */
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
        list->hide(); // or what is typed after the letter of another field would still come here
    const int key = event->type() == QEvent::KeyPress ? static_cast<QKeyEvent *>(event)->key() : 0;
    const bool enter = key == Qt::Key_Return || key == Qt::Key_Enter;
    if (!enter && key != Qt::Key_Tab && key != Qt::Key_Backtab)
        return QComboBox::eventFilter(object, event);
    list->hide();
    if (enter && list->selectionModel()->hasSelection()) { // an arrow key has chosen a name
        lineEdit()->setModified(false);
        emit completer()->activated(currentText());
    }
    QCoreApplication::sendEvent(this, event);
    return true;
}

void NameBox::inputMethodEvent(QInputMethodEvent *event)
{
    const bool picks = QGuiApplication::mouseButtons() && list->underMouse(); // a name, in place of the letters
    if (!picks)
        QComboBox::inputMethodEvent(event);
}

void NameBox::keyPressEvent(QKeyEvent *event)
{
    if (event->key() == Qt::Key_Up || event->key() == Qt::Key_Down)
        showPopup(); // a name is picked from the list, not come across
    else
        QComboBox::keyPressEvent(event);
}

void NameBox::wheelEvent(QWheelEvent *event) { event->ignore(); } // it scrolls the list that the field stands in
