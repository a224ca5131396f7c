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
#include <QMouseEvent>
#include <QPointer>
#include <QShortcutEvent>
#include <QTimer>
#include <utility>
#include <xcb/xcb.h>

using namespace Qt::StringLiterals;

namespace
{
/**
 * Settles what Qt reads when QApplication is created. The destructor restores the environment: the programs that open
 * exported sheets and web pages inherit it.
 */
struct QtPreparation {
    const QByteArray theme = qgetenv("QT_QPA_PLATFORMTHEME"), platform = qgetenv("QT_QPA_PLATFORM"); // null if not set

    QtPreparation()
    {
        // Without the desktop's settings, Enter goes on to the next field everywhere. On GNOME, Xfce and others it
        // would open a list of choices instead.
        QApplication::setDesktopSettingsAware(false);
        qunsetenv("QT_QPA_PLATFORMTHEME"); // names a plugin that would bring them back
        // On Wayland, a list of names that opens takes the keyboard from the input method. On X11, which Wayland
        // desktops offer, too, nativeEventFilter() prevents that.
        if (platform.isNull() && qEnvironmentVariableIsSet("QT_IM_MODULE"))
            qputenv("QT_QPA_PLATFORM", "xcb;wayland");
    }
    ~QtPreparation()
    {
        if (!theme.isNull())
            qputenv("QT_QPA_PLATFORMTHEME", theme);
        if (platform.isNull())
            qunsetenv("QT_QPA_PLATFORM");
    }
};
} // namespace

// The comma keeps QtPreparation alive until QApplication has been created.
Application::Application(int &argc, char **argv) : QApplication((QtPreparation(), argc), argv)
{
    QLocale::setDefault({QLocale::Chinese, QLocale::China}); // for the names of months and days in calendars
    if (words.load(u"qtbase_zh_CN"_s, QLibraryInfo::path(QLibraryInfo::TranslationsPath)))
        installTranslator(&words);
    applyTheme(*this);
    installNativeEventFilter(this);
}

/**
 * Hides from Qt the focus events that the X server sends when the drop-down list of a NameBox opens.
 * The list grabs the keyboard, and X reports that as a change of focus, although the operator still types into the
 * field. If Qt saw the events, it would tell the input method, which would end the word that is being composed.
 * Of all lists, only this one is itself the pop-up window.
 * For the others and for menus Qt must see the events: otherwise the key that closes one also reaches the field below.
 */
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

/** True for Enter and Tab. Scanners send one of them after each barcode. */
static bool endsText(const QEvent *event) { return isEnter(event) || pressedKey(event) == Qt::Key_Tab; }

static bool leavesText(const QEvent *event)
{
    return event->type() == QEvent::FocusOut && isRealFocusChange(*static_cast<const QFocusEvent *>(event));
}

/**
 * Returns the field in which the operator begins to enter something, or null. notify() stores the text of that field,
 * so that it can be restored after a scan. The operator begins
 * - when the field gets the focus, unless he only returns to an unfinished text from another window or a pop-up;
 * - when he types a character that replaces selected text.
 */
static QLineEdit *fieldBegun(QObject *receiver, const QEvent &event)
{
    const bool comes = event.type() == QEvent::FocusIn,
               types = event.type() == QEvent::KeyPress && isCharacter(static_cast<const QKeyEvent &>(event));
    auto *field = comes || types ? textFieldOf(receiver) : nullptr;
    if (!field)
        return nullptr;
    const bool isBegun = types ? field->hasSelectedText()
                               : isRealFocusChange(static_cast<const QFocusEvent &>(event)) || !field->isModified();
    return isBegun ? field : nullptr;
}

/**
 * Makes the input method look at the focused field again after a window has become active.
 * When a dialog closes, the window below may become active before the dialog has disappeared. The input method then
 * believes that no field takes text, and the next letter would be inserted as it is instead of being composed.
 */
static void tellInputMethod(const QEvent &event)
{
    if (event.type() == QEvent::FocusIn &&
        static_cast<const QFocusEvent &>(event).reason() == Qt::ActiveWindowFocusReason)
        QTimer::singleShot(0, [] { QGuiApplication::inputMethod()->update(Qt::ImQueryAll); });
}

/** True for the repeated key presses of an Enter that is held down. If the first press has opened a question or a list,
 * the next one would answer it or choose from it. */
static bool isHeldEnter(const QEvent *event)
{
    return isEnter(event) && static_cast<const QKeyEvent *>(event)->isAutoRepeat();
}

/**
 * True for the second click of a double click if the first one hit another window, list or calendar, and has opened or
 * closed one there. The second click isn't meant for what is there now: many operators double-click everything.
 */
static bool isLateClick(const QObject *receiver, const QEvent *event)
{
    static QPointer<QWidget> clicked; // the window that the last click hit
    static bool late = false;         // the last press was hidden, so the rest of that click is, too
    if (!receiver->isWidgetType())
        return false;
    if (event->type() == QEvent::MouseButtonPress || event->type() == QEvent::MouseButtonDblClick) {
        // The receiver may be an open menu although the operator has clicked beside it.
        QWidget *window = QApplication::topLevelAt(static_cast<const QMouseEvent *>(event)->globalPosition().toPoint());
        late = std::exchange(clicked, window) != window && event->type() == QEvent::MouseButtonDblClick;
        return late;
    }
    const bool drags = event->type() == QEvent::MouseMove && static_cast<const QMouseEvent *>(event)->buttons();
    return late && (drags || event->type() == QEvent::MouseButtonRelease);
}

/** Offers the typed text to the field's window; true if the window has used it, see Window::handleTypedText(). */
static bool offerToWindow(QLineEdit *field)
{
    auto *window = field ? qobject_cast<Window *>(field->window()) : nullptr;
    return window && window->handleTypedText(*field);
}

/** True for Alt with a letter that no control of the window has as its shortcut: shortcuts don't arrive as key presses.
 * The focused field would insert the letter into its text. */
static bool isUnusedAltLetter(const QEvent *event)
{
    if (event->type() != QEvent::KeyPress)
        return false;
    const auto *press = static_cast<const QKeyEvent *>(event);
    return press->modifiers().testFlag(Qt::AltModifier) && !press->text().isEmpty() && press->text()[0].isPrint();
}

static bool isShortcut(const QEvent *event)
{
    return event->type() == QEvent::Shortcut && !static_cast<const QShortcutEvent *>(event)->isAmbiguous();
}

/**
 * Activates the window that a key or click arrives at, if no window is active. After a click beside a question, KDE
 * gives the keyboard to a window without telling Qt. Alt+letter would do nothing, and a name chosen with the arrow keys
 * from a list that a click has opened would be lost.
 */
static void activateUsed(QObject *receiver, const QEvent &event)
{
    auto *control = qobject_cast<QWidget *>(receiver);
    const bool uses = event.type() == QEvent::ShortcutOverride || event.type() == QEvent::MouseButtonPress;
    if (uses && control && !QApplication::activeWindow())
        QApplication::setActiveWindow(control->window());
}

bool Application::notify(QObject *receiver, QEvent *event)
{
    activateUsed(receiver, *event);
    if (isHeldEnter(event) || isUnusedAltLetter(event))
        return true;
    if (isLateClick(receiver, event)) {
        returnToOpenedWindow();
        return true;
    }
    // A widget gets this event for a first click only, a QWindow for the second half of a double click, too.
    if (event->type() == QEvent::MouseButtonPress && receiver->isWidgetType())
        forgetOpenedWindow();
    if (auto *field = event->type() == QEvent::Polish ? qobject_cast<QLineEdit *>(receiver) : nullptr) {
        removeInvisible(*field);
        setClickRules(*field);
    }
    tellInputMethod(*event);
    if (auto *field = fieldBegun(receiver, *event))
        rememberText(*field);
    if (auto *field = endsText(event) || leavesText(event) ? textFieldOf(receiver) : nullptr)
        trim(*field);
    if (const auto *closed = event->type() == QEvent::Hide ? qobject_cast<QDialog *>(receiver) : nullptr;
        closed && closed->isWindow())
        afterWindowClosed();
    try {
        if (auto *button = isShortcut(event) ? qobject_cast<QAbstractButton *>(receiver) : nullptr) {
            if (button->focusPolicy() & Qt::ClickFocus) // as with a click, the focus leaves the field first
                button->setFocus(Qt::ShortcutFocusReason);
            button->click(); // Qt would wait for 100 ms, and keys typed meanwhile would go to the button
            return true;
        }
        return (endsText(event) && offerToWindow(textFieldOf(receiver))) || QApplication::notify(receiver, event);
    } catch (const std::exception &error) {
        inform(u"错误信息"_s, QString::fromUtf8(error.what()), QMessageBox::Critical);
        return true;
    }
}
