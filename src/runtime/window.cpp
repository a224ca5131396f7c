#include "runtime/window.h"
#include "runtime/clock.h"
#include "runtime/fields.h"
#include "runtime/sqlca.h"
#include "runtime/theme.h"
#include <QApplication>
#include <QComboBox>
#include <QHBoxLayout>
#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>
#include <QMainWindow>
#include <QPushButton>
#include <QScopeGuard>
#include <QScreen>
#include <QStyle>
#include <QTimer>

Window::Window() : QDialog(nullptr, Qt::Window) { setAttribute(Qt::WA_DeleteOnClose); }

/** Makes Tab visit the controls of a layout in reading order, whatever order they were created in. The parameter last
 * is the control before them; returns the last control of the layout. */
static QWidget *orderTabs(const QLayout *layout, QWidget *last)
{
    for (int i = 0; i < layout->count(); ++i) {
        QLayoutItem *item = layout->itemAt(i);
        if (QWidget *control = item->widget(); control && control->focusPolicy() & Qt::TabFocus) {
            if (auto *box = qobject_cast<QComboBox *>(control); box && box->lineEdit()) {
                // setTabOrder() moves a box and its line edit as one block and misplaces the controls between them, so
                // the two must be neighbours first. It can do that only while the line edit has no focus proxy.
                box->lineEdit()->setFocusProxy(nullptr);
                QWidget::setTabOrder(box, box->lineEdit());
                box->lineEdit()->setFocusProxy(box);
            }
            QWidget::setTabOrder(last, control);
            last = control;
        } else if (const QLayout *inner = control ? control->layout() : item->layout()) {
            last = orderTabs(inner, last);
        }
    }
    return last;
}

constexpr int titleBar = 36; // pixels, enough for any desktop; the real height isn't known before a window is shown

/**
 * Returns the area that a window's content can take, below its title bar. A window opens on its parent's monitor; the
 * login, which has no parent, on the primary one.
 */
static QRect room(const QWidget &window)
{
    const QWidget *parent = window.parentWidget();
    const QScreen *monitor = parent ? parent->screen() : QGuiApplication::primaryScreen();
    return monitor->availableGeometry().adjusted(0, titleBar, 0, 0);
}

/** Returns the program's main window, or null if there is none yet. */
static QWidget *frame()
{
    for (QWidget *window : QApplication::topLevelWidgets())
        if (qobject_cast<QMainWindow *>(window))
            return window;
    return nullptr;
}

/** The window that the last click has opened, brought to the front or led back to. */
static QPointer<Window> openedWindow;

static QList<QPointer<Window>> used; // the most recently opened or used window first
static bool hasClosed = false;       // true for a moment after a window or question has closed, see afterWindowClosed()

static void putInFront(Window *window)
{
    used.removeIf([window](const QPointer<Window> &other) { return !other || other == window; });
    used.prepend(window);
}

static bool isInSight(const Window *window) { return window && window->isVisible() && !window->isMinimized(); }

/** Activates the window that the operator used last if the main window has become active because another one closed.
 * This waits for the event loop, since a question and the window that asked it may close together. */
static void returnToLastWindow()
{
    QTimer::singleShot(0, [] {
        const auto last = std::ranges::find_if(used, [](const auto &window) { return isInSight(window); });
        if (!hasClosed || last == used.end())
            return;
        openedWindow = *last;
        if (qobject_cast<QMainWindow *>(QApplication::activeWindow()))
            openedWindow->activateWindow();
    });
}

void forgetOpenedWindow() { openedWindow = nullptr; }

void returnToOpenedWindow()
{
    if (openedWindow && openedWindow->isVisible())
        openedWindow->comeToFront();
}

void afterWindowClosed()
{
    hasClosed = !isInSight(qobject_cast<Window *>(QApplication::activeWindow()));
    returnToLastWindow(); // in case the main window is active already; otherwise Window::event() calls this
    // Resets hasClosed after half a second: if the main window becomes active later, the operator has clicked it. The
    // second timer starts only when the program has finished what the answer to a question may have begun.
    static int closings = 0;
    const auto forget = [closing = ++closings] {
        if (closing == closings) // no other window has closed since
            hasClosed = false;
    };
    QTimer::singleShot(250, [forget] { QTimer::singleShot(250, forget); });
}

bool Window::showWindow(bool modal)
{
    auto dropped = qScopeGuard([this] { deleteLater(); }); // if opening() refuses or throws
    setObjectName(QLatin1String(metaObject()->className()));
    if (modal)
        setParent(QApplication::activeWindow(), Qt::Dialog); // stays above its opener, and has no minimise button
    else if (QWidget *below = frame())
        setParent(below, windowFlags() | Qt::Dialog); // desktops keep only dialogs above the main window
    if (!opening())
        return false;
    dropped.dismiss();
    if (layout())
        orderTabs(layout(), this);
    const QSize wanted = testAttribute(Qt::WA_Resized) ? size() : sizeHint();
    resize(wanted.boundedTo(room(*this).size())); // but no smaller than the controls allow
    f_windowcenter(this);
    if (modal) {
        exec();
    } else {
        putInFront(this);
        openedWindow = this;
        show();
    }
    return true;
}

void Window::comeToFront()
{
    openedWindow = this;
    setWindowState(windowState() & ~Qt::WindowMinimized);
    raise();
    activateWindow();
}

void Window::place(QBoxLayout *row, const QString &caption, QWidget *field, int stretch)
{
    auto *label = new QLabel(caption);
    label->setBuddy(field);
    row->addWidget(label);
    row->addWidget(field, stretch);
}

QPushButton *Window::addButton(const char *name, const char *picture, const QString &caption,
                               const std::function<void()> &press)
{
    auto *button = add<QPushButton>(name, icon(picture), caption);
    buttons->addWidget(button);
    connect(button, &QPushButton::clicked, this, [=, this] {
        endComposing(*this); // the focus may still be in a field, see keepFocusInList()
        press();
    });
    return button;
}

QPushButton *Window::addClose(const char *name, const QString &caption)
{
    return addButton(name, "close", caption, [this] { close(); });
}

void Window::keepFocusInList()
{
    for (auto *button : findChildren<QPushButton *>())
        button->setFocusPolicy(Qt::TabFocus);
}

void Window::noteDatabaseState()
{
    try {
        // A list of "this month" changes with the day, too.
        stateWhenRead = SQLCA.changeCounter() + today().toJulianDay();
    } catch (const SqlError &) {
        // No message: when it closed, this window would become active and read the state again, without end.
    }
}

void Window::catchUp()
{
    // While a pop-up is open, the rows must stay: the operator has opened it for one of them.
    if (!readAgain || !stateWhenRead || hasUnsavedInput() || QApplication::activeModalWidget())
        return;
    const auto before = stateWhenRead;
    noteDatabaseState();
    if (stateWhenRead != before)
        readAgain();
}

bool Window::event(QEvent *event)
{
    if (event->type() == QEvent::WindowActivate) {
        if (!isWindow()) { // this is the sheet of tiles in the main window, and the main window was activated
            returnToLastWindow();
        } else if (isVisible()) { // some desktops activate a window that has just closed
            putInFront(this);
            hasClosed = false;
        }
        catchUp();
    }
    return QDialog::event(event);
}

void Window::closeEvent(QCloseEvent *event)
{
    event->ignore(); // the window also stays open if closing() throws
    if (QWidget *opened = QApplication::activePopupWidget())
        opened->close(); // a list that closed later would give the focus back to a half-destroyed window
    if (!closing())
        return;
    event->accept();
    QDialog::closeEvent(event);
}

void Window::keyPressEvent(QKeyEvent *event)
{
    switch (event->key()) {
    case Qt::Key_Escape: // QDialog would hide the window without calling closing()
        if (isModal())
            close();
        break;
    case Qt::Key_Return:
    case Qt::Key_Enter: // QDialog would press the window's first button
        if (auto *button = qobject_cast<QAbstractButton *>(focusWidget()))
            button->click();
        else
            focusNextChild();
        break;
    default:
        QDialog::keyPressEvent(event);
    }
}

bool closeAllWindowsExcept(QWidget *frame)
{
    const auto isOther = [frame](const QWidget *window) { return window != frame && window->isVisible(); };
    for (;;) {
        const QWidgetList windows = QApplication::topLevelWidgets();
        const auto other = std::find_if(windows.begin(), windows.end(), isOther);
        if (other == windows.end())
            return true;
        QApplication::setActiveWindow(*other); // if it asks a question, the operator sees the window that asks
        if (!(*other)->close())
            return false;
    }
}

void f_windowcenter(QWidget *window)
{
    const QRect content = QStyle::alignedRect(Qt::LeftToRight, Qt::AlignCenter, window->size(), room(*window));
    window->move(content.topLeft() - QPoint(0, titleBar));
}
