#include "runtime/fields.h"
#include <QComboBox>
#include <QKeyEvent>
#include <QLineEdit>

bool leavesField(const QFocusEvent &event)
{
    const Qt::FocusReason reason = event.reason();
    return reason != Qt::ActiveWindowFocusReason && reason != Qt::PopupFocusReason && reason != Qt::MenuBarFocusReason;
}

FieldEvents::FieldEvents(QWidget *field) : QObject(field), edit(qobject_cast<QLineEdit *>(field))
{
    if (auto *box = qobject_cast<QComboBox *>(field)) {
        box->setInsertPolicy(QComboBox::NoInsert);
        if (box->isEditable()) {
            box->setCompleter(nullptr); // what is typed is a keyword, not the beginning of an entry
            edit = box->lineEdit();
        }
        connect(box, &QComboBox::activated, this, [this, box](int entry) {
            if (inside) // a box also "activates" the entry that equals its text when it is left
                emit picked(box->itemText(entry));
        });
    }
    field->installEventFilter(this);
}

bool FieldEvents::eventFilter(QObject *field, QEvent *event)
{
    switch (event->type()) {
    case QEvent::FocusIn:
        // A field that a pop-up's choice led away from was never seen to be left.
        if (!inside || leavesField(*static_cast<QFocusEvent *>(event))) {
            inside = true;
            emit entered();
        }
        break;
    case QEvent::FocusOut:
        if (leavesField(*static_cast<QFocusEvent *>(event))) {
            inside = false;
            complete(false);
        }
        break;
    case QEvent::Wheel: // never changes a value
        event->ignore();
        return true;
    case QEvent::KeyPress: {
        const int key = static_cast<QKeyEvent *>(event)->key();
        if (key == Qt::Key_Return || key == Qt::Key_Enter) {
            complete(true);
            emit enterPressed();
            return true;
        }
        if (auto *box = qobject_cast<QComboBox *>(field); box && (key == Qt::Key_Up || key == Qt::Key_Down)) {
            box->showPopup(); // an entry is picked from the list, not come across
            return true;
        }
        break;
    }
    default:
        break;
    }
    return false;
}

void FieldEvents::complete(bool byEnter)
{
    if (!edit || !edit->isModified())
        return;
    edit->setModified(false);
    emit modified(byEnter);
}
