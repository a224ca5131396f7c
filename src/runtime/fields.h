#pragma once
#include <QObject>
#include <QValidator>
#include <functional>
#include <stdexcept>

class QFocusEvent;
class QKeyEvent;
class QLineEdit;

/** Another window, a drop-down list or a menu takes the focus only for a while: the operator is still in the field. */
bool leavesField(const QFocusEvent &event);

/** Says what makes sense in a field. Text that isn't Acceptable is shown in red, and requireSense() refuses it. */
void setSense(QLineEdit &field, std::function<QValidator::State(const QString &text)> sense);

/** A text that makes no sense in its field; the operator is to read this. */
struct Nonsense : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/** Throws Nonsense, and leads the operator back to it. Whoever needs the text ends by that, too: a save stores nothing.
 */
void requireSense(QLineEdit &field);

/** What is typed into when that control has the focus: itself, or the field of a box. Null: nothing. */
QLineEdit *textFieldOf(QObject *control);

/** What a field holds now, typed or not, is what takeBack() gives it back. */
void noteText(QLineEdit &field);
void takeBack(QLineEdit &field);
/** Whether it holds nothing, or no more than what wasn't selected when its text was noted. */
bool isAsNoted(const QLineEdit &field);

/** A word that an input method is still composing becomes text where it stands, and what was typed there is complete:
 * the operator goes on elsewhere, though the field may keep the keyboard. */
void endComposing(const QWidget &window);

/** Whether a key is a character that belongs into a text, not a command. */
bool isCharacter(const QKeyEvent &key);

/** Whether a field holds a name that its box offers. */
bool isOffered(const QLineEdit &field);

/** Drops the blanks around what was typed. Nobody sees one too many, and a name with it is another name. */
void trim(QLineEdit &field);

/** Drops the line breaks and tabs that come with a text from a sheet or a web page. Nobody would see them, and a name
 * with one is another name. */
void keepToOneLine(QLineEdit &field);

/** Watches a line edit or combo box: tells when the operator comes into the field and when what he typed is complete.
 */
class FieldEvents : public QObject
{
    Q_OBJECT
public:
    explicit FieldEvents(QWidget *field);

signals:
    void entered();
    void modified(bool byEnter);      // typed text was completed, by Enter or by leaving
    void enterPressed();              // after modified()
    void picked(const QString &text); // an entry of the drop-down list was chosen

protected:
    bool eventFilter(QObject *, QEvent *) override;

private:
    void complete(bool byEnter);
    QLineEdit *edit;
    bool inside = false;
};
