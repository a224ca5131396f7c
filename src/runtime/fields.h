#pragma once
#include <QObject>
#include <QValidator>
#include <functional>
#include <stdexcept>

class QFocusEvent;
class QKeyEvent;
class QLineEdit;

/** True if the operator really enters or leaves the field that gets this event. False if another window, a drop-down
 * list or a menu only takes the focus for a while, or gives it back. */
bool isRealFocusChange(const QFocusEvent &event);

/** Sets the function that judges a field's text. Invalid text can't be typed at all. Intermediate text is shown in red,
 * and requireValidText() refuses it. */
void setTextRule(QLineEdit &field, std::function<QValidator::State(const QString &text)> judge);

/** Thrown when a field's text makes no sense, such as a date that doesn't exist. It ends the operator's action, and he
 * reads what(): Application catches it. */
struct InvalidText : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/** If the field's text isn't acceptable, moves the focus to the field and throws InvalidText
 * ("…无法识别，请重新输入。"). */
void requireValidText(QLineEdit &field);

/** Returns the line edit that is typed into when the control has the focus: the control itself, or the line edit of a
 * combo box. Null if the control takes no text. */
QLineEdit *textFieldOf(QObject *control);

/** Stores the field's text, and whether it was typed, for restoreText(). Application calls it when the operator begins
 * to type in a field. */
void rememberText(QLineEdit &field);
void restoreText(QLineEdit &field);
/** To be called only after a scanned barcode was removed from the field. True if the operator had typed nothing else
 * since rememberText(): the field is empty, or holds what the barcode has left of the old text. */
bool holdsNothingNew(const QLineEdit &field);

/** Completes the text of the focused field: the word that an input method is still composing becomes text, and trim()
 * is applied. To be called before typed text is used, since a button or a shortcut may leave the focus in the field. */
void endComposing(const QWidget &window);

/** True if the key types a visible character: neither a space nor a command such as Ctrl+C. */
bool isCharacter(const QKeyEvent &key);

/** True if the field belongs to a NameBox and holds one of the names that the box offers. */
bool isOffered(const QLineEdit &field);

/** Removes blanks at both ends of a typed text. Nobody would see them, but "糖 " would be another name than "糖".
 * Passwords and offered names keep theirs. */
void trim(QLineEdit &field);

/**
 * Sets the rules for clicks into the field:
 * - A click during which the mouse moves by a few pixels is no drag: it selects no part of the text.
 * - If the whole text is selected, the first click keeps it selected, so that typing replaces it: the program selects
 *   what the operator is to replace, and he may click there before he types. His next click places the cursor.
 * - "--", which stands for a missing value, is selected by every click.
 * - A double click selects a number or the name of a chosen product or party as a whole.
 */
void setClickRules(QLineEdit &field);

/** Makes the field remove line breaks, tabs and invisible characters, which come with text that is pasted from a
 * spreadsheet or a web page. Nobody would see them, but a name with a tab would be another name. */
void removeInvisible(QLineEdit &field);

/**
 * Watches a line edit or combo box, and reports when the operator enters it and when he completes a typed text. Belongs
 * to the field, and takes Enter away from it. Also resets its isModified(): don't use it on a field whose isModified()
 * is read later, such as a date.
 */
class FieldEvents : public QObject
{
    Q_OBJECT
public:
    explicit FieldEvents(QWidget *field);

signals:
    void entered();
    void modified(bool byEnter);      // typed text was completed, by Enter or by leaving the field
    void enterPressed();              // on every Enter, after modified()
    void picked(const QString &text); // an entry of the drop-down list was chosen

protected:
    bool eventFilter(QObject *, QEvent *) override;

private:
    void complete(bool byEnter);
    QLineEdit *edit;
    bool inside = false;
};
