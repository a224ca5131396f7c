#include "datawindow/celldelegate.h"
#include "datawindow/report.h"
#include "runtime/datebox.h"
#include "runtime/fields.h"
#include "runtime/namebox.h"
#include "runtime/numberbox.h"
#include <QApplication>
#include <QKeyEvent>
#include <QLineEdit>
#include <QPainter>

namespace
{
const DataStore &storeOf(const QModelIndex &index) { return *static_cast<const DataStore *>(index.model()); }
const Column &columnOf(const QModelIndex &index) { return storeOf(index).definition().columns[size_t(index.column())]; }

QLineEdit *textEditor(const Column &column, QWidget *parent)
{
    if (column.type.kind == DataType::Number)
        return new NumberBox(parent);
    if (column.type.kind >= DataType::Date)
        return new DateBox(parent);
    auto *edit = new QLineEdit(parent);
    if (column.type.size > 0)
        edit->setMaxLength(column.type.size);
    return edit;
}

NameBox *listEditor(const DataStore &store, const Column &column, QWidget *parent)
{
    auto *box = new NameBox(parent);
    if (column.edit.style == Edit::List) {
        for (const auto &[stored, shown] : column.edit.values)
            box->addItem(shown);
    } else {
        DataStore *offered = store.offeredRows(column.name);
        box->offer(offered, offered->columnOf(column.edit.display));
    }
    return box;
}
} // namespace

void CellDelegate::paint(QPainter *painter, const QStyleOptionViewItem &look, const QModelIndex &index) const
{
    QStyleOptionViewItem option = look;
    const Edit &edit = columnOf(index).edit;
    const bool typedHere = option.state.testFlag(QStyle::State_HasFocus) && index.flags().testFlag(Qt::ItemIsEditable);
    option.state.setFlag(QStyle::State_HasFocus, false);
    if (typedHere) { // the current cell looks like the input field that the first key opens
        option.state.setFlag(QStyle::State_Selected, false);
        painter->fillRect(option.rect, option.palette.base());
    }

    const QStyle *style = option.widget->style();
    if (edit.style == Edit::CheckBox) {
        style->drawPrimitive(QStyle::PE_PanelItemViewItem, &option, painter, option.widget);
        option.rect = QStyle::alignedRect(
            option.direction, Qt::AlignCenter,
            QSize(style->pixelMetric(QStyle::PM_IndicatorWidth), style->pixelMetric(QStyle::PM_IndicatorHeight)),
            option.rect);
        option.state |= index.data(Qt::EditRole) == edit.values[0].first ? QStyle::State_On : QStyle::State_Off;
        style->drawPrimitive(QStyle::PE_IndicatorItemViewItemCheck, &option, painter, option.widget);
    } else {
        const Column &column = columnOf(index);
        if (column.type.kind == DataType::Number) { // long amounts get smaller letters
            const int margin = style->pixelMetric(QStyle::PM_FocusFrameHMargin, nullptr, option.widget) + 1;
            painter->setFont(option.font);
            narrow(*painter, index.data().toString(), option.rect.width() - 2 * margin);
            option.font = painter->font();
        } else if (column.name == u"spmc") { // products often differ at the end, where sizes and colours stand
            option.textElideMode = Qt::ElideMiddle;
        }
        QStyledItemDelegate::paint(painter, option, index);
    }
    if (typedHere) {
        painter->setPen(QPen(option.palette.color(QPalette::Highlight), 2));
        painter->drawRect(look.rect.adjusted(1, 1, -1, -1));
    }
}

QWidget *CellDelegate::createEditor(QWidget *parent, const QStyleOptionViewItem &, const QModelIndex &index) const
{
    const Column &column = columnOf(index);
    switch (column.edit.style) {
    case Edit::CheckBox:
        return nullptr; // editorEvent() changes it without an editor
    case Edit::List:
    case Edit::Lookup: {
        NameBox *box = listEditor(storeOf(index), column, parent);
        connect(box, &QComboBox::activated, this, &CellDelegate::finishList);
        return box;
    }
    default:
        return textEditor(column, parent);
    }
}

void CellDelegate::setEditorData(QWidget *editor, const QModelIndex &index) const
{
    const QString text = index.data(Qt::EditRole).toString();
    if (auto *box = qobject_cast<QComboBox *>(editor)) {
        box->setCurrentIndex(box->findText(text));
        box->setEditText(text);
        box->lineEdit()->selectAll(); // typing replaces the text, as in every cell
    } else {
        static_cast<QLineEdit *>(editor)->setText(text);
    }
    // Application does this only when the editor gets the focus, but a word may be composed in it before.
    rememberText(*textFieldOf(editor));
}

void CellDelegate::setModelData(QWidget *editor, QAbstractItemModel *model, const QModelIndex &index) const
{
    const auto *box = qobject_cast<QComboBox *>(editor);
    const auto *edit = box ? box->lineEdit() : static_cast<QLineEdit *>(editor);
    emit editorLeft(index, edit->isModified() ? edit->text() : QString());
    const bool confirms = edit->isModified() && qobject_cast<const NumberBox *>(edit);
    if (confirms || edit->text() != index.data(Qt::EditRole))
        store(model, index, edit->text());
}

void CellDelegate::store(QAbstractItemModel *model, const QModelIndex &index, const QVariant &entered) const
{
    if (model->setData(index, entered))
        emit stored(index);
}

/** Changes a check box at a click or the space bar. */
bool CellDelegate::editorEvent(QEvent *event, QAbstractItemModel *model, const QStyleOptionViewItem &option,
                               const QModelIndex &index)
{
    const Edit &edit = columnOf(index).edit;
    if (edit.style != Edit::CheckBox || !index.flags().testFlag(Qt::ItemIsEditable))
        return QStyledItemDelegate::editorEvent(event, model, option, index);
    const bool clicked = event->type() == QEvent::MouseButtonRelease;
    const bool space = event->type() == QEvent::KeyPress && static_cast<QKeyEvent *>(event)->key() == Qt::Key_Space;
    if (clicked || space)
        store(model, index, edit.values[index.data(Qt::EditRole) == edit.values[0].first].first);
    return clicked || space;
}

void CellDelegate::finish(QWidget *editor)
{
    if (auto *edit = qobject_cast<QLineEdit *>(editor); edit && edit->isModified())
        requireValidText(*edit);
    emit commitData(editor);
    emit closeEditor(editor);
}

bool CellDelegate::eventFilter(QObject *object, QEvent *event)
{
    auto *editor = static_cast<QWidget *>(object);
    if (event->type() == QEvent::FocusOut) {
        const auto *edit = qobject_cast<QLineEdit *>(editor);
        if (!isRealFocusChange(*static_cast<QFocusEvent *>(event)) ||
            (edit && edit->isModified() && !edit->hasAcceptableInput()))
            return false; // the cell stays open
    } else if (event->type() == QEvent::KeyPress) {
        const int key = static_cast<QKeyEvent *>(event)->key();
        const bool arrow = key == Qt::Key_Up || key == Qt::Key_Down; // opens the list in a drop-down cell
        const bool leaves = key == Qt::Key_Return || key == Qt::Key_Enter || key == Qt::Key_Tab ||
                            key == Qt::Key_Backtab || key == Qt::Key_PageUp || key == Qt::Key_PageDown ||
                            (arrow && !qobject_cast<NameBox *>(editor));
        if (leaves) {
            QObject *list = parent();
            finish(editor);
            QCoreApplication::sendEvent(list, event); // the list acts as if no cell had been open
            return true;
        }
    }
    return QStyledItemDelegate::eventFilter(object, event);
}

/** Closes the editor's list or calendar before the editor is deleted. Closing it moves the focus, and the functions
 * that are called then use the window's widgets, which must all be intact. */
void CellDelegate::destroyEditor(QWidget *editor, const QModelIndex &index) const
{
    if (QWidget *opened = QApplication::activePopupWidget())
        opened->close();
    QStyledItemDelegate::destroyEditor(editor, index);
}
