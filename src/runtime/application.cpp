#include "runtime/application.h"
#include "runtime/fields.h"
#include "runtime/messages.h"
#include "runtime/theme.h"
#include "runtime/window.h"
#include <QAbstractButton>
#include <QAbstractItemView>
#include <QDialog>
#include <QInputMethod>
#include <QKeyEvent>
#include <QLibraryInfo>
#include <QLineEdit>
#include <QShortcutEvent>
#include <QTimer>
#include <xcb/xcb.h>

using namespace Qt::StringLiterals;

Application::Application(int &argc, char **argv) : QApplication(argc, argv)
{
    QLocale::setDefault({QLocale::Chinese, QLocale::China}); // calendars
    if (words.load(u"qtbase_zh_CN"_s, QLibraryInfo::path(QLibraryInfo::TranslationsPath)))
        installTranslator(&words);
    applyTheme(*this);
    installNativeEventFilter(this);
}

/** A list of names takes the keyboard for a while, which X tells as if the focus had moved. Qt believes it, and an
 * input method ends the word that is being composed. Of other lists and menus Qt has to hear, or the key that closes
 * one goes on to the field below. */
bool Application::nativeEventFilter(const QByteArray &type, void *message, qintptr *)
{
    if (type != "xcb_generic_event_t")
        return false;
    const auto *event = static_cast<const xcb_focus_in_event_t *>(message);
    const int kind = event->response_type & 0x7f;
    return (kind == XCB_FOCUS_IN || kind == XCB_FOCUS_OUT) && event->mode == XCB_NOTIFY_MODE_GRAB &&
           qobject_cast<QAbstractItemView *>(activePopupWidget());
}

static int pressedKey(const QEvent *event)
{
    return event->type() == QEvent::KeyPress ? static_cast<const QKeyEvent *>(event)->key() : 0;
}

static bool isEnter(const QEvent *event)
{
    return pressedKey(event) == Qt::Key_Return || pressedKey(event) == Qt::Key_Enter;
}

/** Also what a scanner sends behind a barcode, one or the other. */
static bool endsText(const QEvent *event) { return isEnter(event) || pressedKey(event) == Qt::Key_Tab; }

static bool leavesText(const QEvent *event)
{
    return event->type() == QEvent::FocusOut && leavesField(*static_cast<const QFocusEvent *>(event));
}

/** The field that the operator comes into, though not back to what he was typing there, or in which he types in place
 * of what is selected. Null: neither. */
static QLineEdit *fieldBegun(QObject *receiver, const QEvent &event)
{
    const bool comes = event.type() == QEvent::FocusIn,
               types = event.type() == QEvent::KeyPress && isCharacter(static_cast<const QKeyEvent &>(event));
    auto *field = comes || types ? textFieldOf(receiver) : nullptr;
    if (!field)
        return nullptr;
    const bool isBegun =
        types ? field->hasSelectedText() : leavesField(static_cast<const QFocusEvent &>(event)) || !field->isModified();
    return isBegun ? field : nullptr;
}

/** A dialog that goes after its window has got the keyboard back leaves the input method in the belief that nothing
 * takes a word: the next letter would come as it is. */
static void tellInputMethod(const QEvent &event)
{
    if (event.type() == QEvent::FocusIn &&
        static_cast<const QFocusEvent &>(event).reason() == Qt::ActiveWindowFocusReason)
        QTimer::singleShot(0, [] { QGuiApplication::inputMethod()->update(Qt::ImQueryAll); });
}

/** An Enter held too long would answer the question or choose from the list that it has just opened. */
static bool isHeldEnter(const QEvent *event)
{
    return isEnter(event) && static_cast<const QKeyEvent *>(event)->isAutoRepeat();
}

/** What was typed into a field may be meant for its window. */
static bool isForTheWindow(QLineEdit *field)
{
    auto *window = field ? qobject_cast<Window *>(field->window()) : nullptr;
    return window && window->takesText(*field);
}

/** Alt with a letter that nothing in the window has: the field would take the letter for its text. */
static bool isNobodysLetter(const QEvent *event)
{
    if (event->type() != QEvent::KeyPress)
        return false;
    const auto *press = static_cast<const QKeyEvent *>(event);
    return press->modifiers().testFlag(Qt::AltModifier) && !press->text().isEmpty() && press->text()[0].isPrint();
}

static bool isItsLetter(const QEvent *event)
{
    return event->type() == QEvent::Shortcut && !static_cast<const QShortcutEvent *>(event)->isAmbiguous();
}

bool Application::notify(QObject *receiver, QEvent *event)
{
    if (isHeldEnter(event) || isNobodysLetter(event))
        return true;
    if (auto *field = event->type() == QEvent::Polish ? qobject_cast<QLineEdit *>(receiver) : nullptr)
        keepToOneLine(*field);
    tellInputMethod(*event);
    if (auto *field = fieldBegun(receiver, *event))
        noteText(*field);
    if (auto *field = endsText(event) || leavesText(event) ? textFieldOf(receiver) : nullptr)
        trim(*field);
    if (const auto *closed = event->type() == QEvent::Hide ? qobject_cast<QDialog *>(receiver) : nullptr;
        closed && closed->isWindow())
        noteClosed();
    try {
        if (auto *button = isItsLetter(event) ? qobject_cast<QAbstractButton *>(receiver) : nullptr) {
            if (button->focusPolicy() & Qt::ClickFocus) // as with the mouse, the field is left first
                button->setFocus(Qt::ShortcutFocusReason);
            button->click(); // Qt would wait for 100 ms, and what is typed by then would go to the button
            return true;
        }
        return (endsText(event) && isForTheWindow(textFieldOf(receiver))) || QApplication::notify(receiver, event);
    } catch (const std::exception &error) {
        inform(u"错误信息"_s, QString::fromUtf8(error.what()), QMessageBox::Critical);
        return true;
    }
}
