#include "runtime/fields.h"
#include "runtime/namebox.h"
#include <QCompleter>
#include <QGuiApplication>
#include <QInputMethod>
#include <QKeyEvent>
#include <QLineEdit>

using namespace Qt::StringLiterals;

bool leavesField(const QFocusEvent &event)
{
    const Qt::FocusReason reason = event.reason();
    return reason != Qt::ActiveWindowFocusReason && reason != Qt::PopupFocusReason && reason != Qt::MenuBarFocusReason;
}

namespace
{
class Sense : public QValidator
{
public:
    Sense(std::function<State(const QString &)> sense, QObject *parent) : QValidator(parent), sense(std::move(sense)) {}
    State validate(QString &text, int &) const override { return sense(text); }

private:
    const std::function<State(const QString &)> sense;
};
} // namespace

void setSense(QLineEdit &field, std::function<QValidator::State(const QString &)> sense)
{
    field.setValidator(new Sense(std::move(sense), &field));
    QObject::connect(&field, &QLineEdit::textChanged, &field, [&field] {
        QPalette colors;
        if (!field.hasAcceptableInput())
            colors.setColor(QPalette::Text, Qt::red);
        field.setPalette(colors);
    });
}

void requireSense(QLineEdit &field)
{
    if (field.hasAcceptableInput())
        return;
    field.setFocus();
    field.selectAll();
    throw Nonsense(u"“%1”无法识别，请重新输入。"_s.arg(field.text()).toStdString());
}

QLineEdit *textFieldOf(QObject *control)
{
    const auto *box = qobject_cast<QComboBox *>(control);
    return box ? box->lineEdit() : qobject_cast<QLineEdit *>(control);
}

static const char before[] = "before", wasTyped[] = "wasTyped", unselected[] = "unselected";

void noteText(QLineEdit &field)
{
    const QString text = field.text();
    field.setProperty(before, text);
    field.setProperty(wasTyped, field.isModified());
    field.setProperty(unselected, QString(text).remove(field.selectionStart(), field.selectionLength()));
}

bool isAsNoted(const QLineEdit &field)
{
    return field.text().isEmpty() || field.text() == field.property(unselected).toString();
}

void takeBack(QLineEdit &field)
{
    field.setText(field.property(before).toString());
    field.setModified(field.property(wasTyped).toBool());
}

void endComposing(const QWidget &window)
{
    QGuiApplication::inputMethod()->commit();
    QGuiApplication::inputMethod()->reset(); // some keep the word until now
    if (QLineEdit *field = textFieldOf(window.focusWidget()))
        trim(*field);
}

bool isCharacter(const QKeyEvent &key)
{
    const QString text = key.text().trimmed();
    return !text.isEmpty() && text[0].isPrint() && !(key.modifiers() & Qt::ControlModifier);
}

bool isOffered(const QLineEdit &field)
{
    const auto *names = qobject_cast<const NameBox *>(field.parentWidget());
    return names && names->findText(field.text()) >= 0;
}

void trim(QLineEdit &field)
{
    const QString text = field.text().trimmed();
    if (!field.isModified() || text == field.text() || field.echoMode() != QLineEdit::Normal || isOffered(field))
        return;
    const qsizetype cursor = field.cursorPosition() - field.text().indexOf(text); // a scan ends there
    field.setText(text);
    field.setModified(true);
    field.setCursorPosition(int(cursor));
}

void keepToOneLine(QLineEdit &field)
{
    QObject::connect(&field, &QLineEdit::textEdited, &field, [&field](QString text) {
        const qsizetype size = text.size();
        text.removeIf([](QChar character) { return character.category() == QChar::Other_Control; });
        if (text.size() == size)
            return;
        field.setText(text);
        field.setModified(true);
        emit field.textEdited(text);
    });
}

FieldEvents::FieldEvents(QWidget *field) : QObject(field), edit(textFieldOf(field))
{
    if (auto *box = qobject_cast<QComboBox *>(field)) {
        if (qobject_cast<NameBox *>(box)) // its field shows the choice after the box has told of it
            connect(box->completer(), qOverload<const QString &>(&QCompleter::activated), this, &FieldEvents::picked);
        else
            connect(box, &QComboBox::textActivated, this, &FieldEvents::picked);
    }
    field->installEventFilter(this);
}

bool FieldEvents::eventFilter(QObject *, QEvent *event)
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
    case QEvent::KeyPress: {
        const int key = static_cast<QKeyEvent *>(event)->key();
        if (key == Qt::Key_Return || key == Qt::Key_Enter) {
            complete(true);
            emit enterPressed();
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
