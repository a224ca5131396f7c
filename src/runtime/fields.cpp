#include "runtime/fields.h"
#include "runtime/datebox.h"
#include "runtime/namebox.h"
#include "runtime/numberbox.h"
#include <QCompleter>
#include <QGuiApplication>
#include <QInputMethod>
#include <QKeyEvent>
#include <QLineEdit>

using namespace Qt::StringLiterals;

bool isRealFocusChange(const QFocusEvent &event)
{
    const Qt::FocusReason reason = event.reason();
    return reason != Qt::ActiveWindowFocusReason && reason != Qt::PopupFocusReason && reason != Qt::MenuBarFocusReason;
}

namespace
{
class TextRule : public QValidator
{
public:
    TextRule(std::function<State(const QString &)> judge, QObject *parent) : QValidator(parent), judge(std::move(judge))
    {
    }
    State validate(QString &text, int &) const override { return judge(text); }

private:
    const std::function<State(const QString &)> judge;
};
} // namespace

void setTextRule(QLineEdit &field, std::function<QValidator::State(const QString &)> judge)
{
    field.setValidator(new TextRule(std::move(judge), &field));
    QObject::connect(&field, &QLineEdit::textChanged, &field, [&field] {
        QPalette colors;
        if (!field.hasAcceptableInput())
            colors.setColor(QPalette::Text, Qt::red);
        field.setPalette(colors);
    });
}

void requireValidText(QLineEdit &field)
{
    if (field.hasAcceptableInput())
        return;
    field.setFocus();
    field.selectAll();
    throw InvalidText(u"“%1”无法识别，请重新输入。"_s.arg(field.text()).toStdString());
}

QLineEdit *textFieldOf(QObject *control)
{
    const auto *box = qobject_cast<QComboBox *>(control);
    return box ? box->lineEdit() : qobject_cast<QLineEdit *>(control);
}

static const char before[] = "before", wasTyped[] = "wasTyped", unselected[] = "unselected";

void rememberText(QLineEdit &field)
{
    const QString text = field.text();
    field.setProperty(before, text);
    field.setProperty(wasTyped, field.isModified());
    field.setProperty(unselected, QString(text).remove(field.selectionStart(), field.selectionLength()));
}

bool holdsNothingNew(const QLineEdit &field)
{
    return field.text().isEmpty() || field.text() == field.property(unselected).toString();
}

void restoreText(QLineEdit &field)
{
    field.setText(field.property(before).toString());
    field.setModified(field.property(wasTyped).toBool());
}

void endComposing(const QWidget &window)
{
    QGuiApplication::inputMethod()->commit();
    QGuiApplication::inputMethod()->reset(); // some input methods keep the word until this call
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
    const qsizetype cursor = field.cursorPosition() - field.text().indexOf(text); // scanned barcodes end at the cursor
    field.setText(text);
    field.setModified(true);
    field.setCursorPosition(int(cursor));
}

/** True for control characters, line separators, spaces without width and marks of text direction. False for the
 * joiners U+200C and U+200D, which change how the characters around them look. */
static bool isInvisible(QChar character)
{
    const QChar::Category category = character.category();
    return category == QChar::Other_Control || category == QChar::Separator_Line ||
           category == QChar::Separator_Paragraph ||
           (category == QChar::Other_Format && character != u'\u200c' && character != u'\u200d');
}

namespace
{
class ClickRules : public QObject
{
public:
    explicit ClickRules(QLineEdit &field) : QObject(&field), field(field)
    {
        connect(&field, &QLineEdit::selectionChanged, this, [this] { clicked = false; });
        field.installEventFilter(this);
    }

protected:
    bool eventFilter(QObject *, QEvent *event) override
    {
        switch (event->type()) {
        case QEvent::MouseButtonPress:
        case QEvent::MouseButtonDblClick:
            drags = false;
            selectsAll = static_cast<QMouseEvent *>(event)->button() == Qt::LeftButton &&
                         (isToBeReplaced() || (event->type() == QEvent::MouseButtonDblClick && isOneWord()));
            return false;
        case QEvent::MouseMove: {
            const auto &mouse = *static_cast<QMouseEvent *>(event);
            const QPointF way = mouse.globalPosition() - mouse.points().first().globalPressPosition();
            drags = drags || std::abs(way.x()) > 4; // pixels, half the width of a digit
            return mouse.buttons() && !drags;       // the field would select a digit or letter
        }
        case QEvent::MouseButtonRelease:
            field.event(event);
            if (std::exchange(selectsAll, false) && !drags)
                field.selectAll();
            clicked = true;
            return true;
        default:
            return false;
        }
    }

private:
    bool isToBeReplaced() const
    {
        if (qobject_cast<DateBox *>(&field))
            return false; // there, a click selects the year, month or day
        return field.text() == u"--" || (!clicked && field.hasSelectedText() && field.selectedText() == field.text());
    }

    /** True if a double click selects the whole text. Qt would select "李老板" in "李老板(东门)", and "8" in "8.25". In
     * the editors of products and parties, which are modal, names are corrected word by word. */
    bool isOneWord() const
    {
        const bool isChosenName = qobject_cast<NameBox *>(field.parentWidget()) && !field.window()->isModal();
        return isChosenName || qobject_cast<NumberBox *>(&field);
    }

    QLineEdit &field;
    bool clicked = false;    // the selection is still as the last click has left it
    bool selectsAll = false; // the click that has begun ends with the whole text selected, unless it becomes a drag
    bool drags = false;      // the pressed mouse has moved too far for a click
};
} // namespace

void setClickRules(QLineEdit &field) { new ClickRules(field); }

void removeInvisible(QLineEdit &field)
{
    QObject::connect(&field, &QLineEdit::textEdited, &field, [&field](const QString &text) {
        const QString visible = QString(text).removeIf(isInvisible);
        if (visible.size() == text.size())
            return;
        const qsizetype cursor = text.first(field.cursorPosition()).removeIf(isInvisible).size();
        field.setText(visible);
        field.setModified(true);
        field.setCursorPosition(int(cursor));
        emit field.textEdited(visible);
    });
}

FieldEvents::FieldEvents(QWidget *field) : QObject(field), edit(textFieldOf(field))
{
    if (auto *box = qobject_cast<QComboBox *>(field)) {
        if (qobject_cast<NameBox *>(box)) // it emits textActivated() before its field shows the choice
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
        // inside may still be true although the field was left: no event says so if a choice in a pop-up has moved the
        // focus to another field.
        if (!inside || isRealFocusChange(*static_cast<QFocusEvent *>(event))) {
            inside = true;
            emit entered();
        }
        break;
    case QEvent::FocusOut:
        if (isRealFocusChange(*static_cast<QFocusEvent *>(event))) {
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
