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

/** Tab goes from control to control as they are read, in whatever order they were created; returns the last one. */
static QWidget *orderTabs(const QLayout *layout, QWidget *last)
{
    for (int i = 0; i < layout->count(); ++i) {
        QLayoutItem *item = layout->itemAt(i);
        if (QWidget *control = item->widget(); control && control->focusPolicy() & Qt::TabFocus) {
            if (auto *box = qobject_cast<QComboBox *>(control); box && box->lineEdit()) {
                // Qt moves both as one and loses what stood between them. They come together only as strangers.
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

constexpr int titleBar = 36; // the highest; a desktop tells only when the window is there

/** Where the content of a window can be seen. */
static QRect room() { return QGuiApplication::primaryScreen()->availableGeometry().adjusted(0, titleBar, 0, 0); }

/** The program's main window, once there is one. */
static QWidget *frame()
{
    for (QWidget *window : QApplication::topLevelWidgets())
        if (qobject_cast<QMainWindow *>(window))
            return window;
    return nullptr;
}

static QList<QPointer<Window>> used; // the one that the operator opened or used last in front
static bool hasClosed = false;       // a window or a question that had the keyboard; nothing in sight has it yet

static void putInFront(Window *window)
{
    used.removeIf([window](const QPointer<Window> &other) { return !other || other == window; });
    used.prepend(window);
}

static bool isInSight(const Window *window) { return window && window->isVisible() && !window->isMinimized(); }

/** Later, when all that closes at once has gone: a question, and the window that asked it. */
static void returnToLastWindow()
{
    QTimer::singleShot(0, [] {
        const auto last = std::ranges::find_if(used, [](const auto &window) { return isInSight(window); });
        if (hasClosed && last != used.end() && qobject_cast<QMainWindow *>(QApplication::activeWindow()))
            (*last)->activateWindow();
    });
}

void noteClosed()
{
    hasClosed = !isInSight(qobject_cast<Window *>(QApplication::activeWindow()));
    returnToLastWindow(); // the main window may have the keyboard already
    // Later it is the operator who comes to the main window. The second timer waits until a long answer has ended.
    static int closings = 0;
    const auto forget = [closing = ++closings] {
        if (closing == closings) // none has closed since
            hasClosed = false;
    };
    QTimer::singleShot(250, [forget] { QTimer::singleShot(250, forget); });
}

bool Window::openUp(bool waits)
{
    auto dropped = qScopeGuard([this] { deleteLater(); }); // also when opening() throws
    setObjectName(QLatin1String(metaObject()->className()));
    if (waits)
        setParent(QApplication::activeWindow(), Qt::Dialog); // stays above its opener, and has no minimise button
    else if (QWidget *below = frame())
        setParent(below, windowFlags() | Qt::Dialog); // desktops keep only dialogs above another window
    if (!opening())
        return false;
    dropped.dismiss();
    if (layout())
        orderTabs(layout(), this);
    const QSize wanted = testAttribute(Qt::WA_Resized) ? size() : sizeHint();
    resize(wanted.boundedTo(room().size())); // as far as the controls allow
    f_windowcenter(this);
    if (waits) {
        exec();
    } else {
        putInFront(this);
        show();
    }
    return true;
}

void Window::comeToFront()
{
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
        endComposing(*this); // the field may keep the keyboard, see leaveKeyboardInList()
        press();
    });
    return button;
}

QPushButton *Window::addClose(const char *name, const QString &caption)
{
    return addButton(name, "close", caption, [this] { close(); });
}

void Window::leaveKeyboardInList()
{
    for (auto *button : findChildren<QPushButton *>())
        button->setFocusPolicy(Qt::TabFocus);
}

void Window::noteState()
{
    try {
        shown = SQLCA.state() + today().toJulianDay(); // "this month" may be another one by now
    } catch (const SqlError &) {
        // Nobody is told: the message would activate this window again, and so on.
    }
}

void Window::catchUp()
{
    // Whoever has opened a pop-up goes on with the row that he opened it for.
    if (!readAgain || !shown || holdsWork() || QApplication::activeModalWidget())
        return;
    const auto before = shown;
    noteState();
    if (shown != before)
        readAgain();
}

bool Window::event(QEvent *event)
{
    if (event->type() == QEvent::WindowActivate) {
        if (!isWindow()) { // these are the tiles: the main window has the keyboard
            returnToLastWindow();
        } else if (isVisible()) { // a desktop may still lead to one that has just closed
            putInFront(this);
            hasClosed = false;
        }
        catchUp();
    }
    return QDialog::event(event);
}

void Window::closeEvent(QCloseEvent *event)
{
    event->ignore(); // the window also stays when closing() throws
    if (QWidget *opened = QApplication::activePopupWidget())
        opened->close(); // later it would give the focus back to a window that is half taken apart
    if (!closing())
        return;
    event->accept();
    QDialog::closeEvent(event);
}

void Window::keyPressEvent(QKeyEvent *event)
{
    switch (event->key()) {
    case Qt::Key_Escape: // QDialog would hide without asking closing()
        if (isModal())
            close();
        break;
    case Qt::Key_Return:
    case Qt::Key_Enter: // QDialog would press its first button
        if (auto *button = qobject_cast<QAbstractButton *>(focusWidget()))
            button->click();
        else
            focusNextChild();
        break;
    default:
        QDialog::keyPressEvent(event);
    }
}

bool closeWindowsBefore(QWidget *frame)
{
    const auto isOther = [frame](const QWidget *window) { return window != frame && window->isVisible(); };
    for (;;) {
        const QWidgetList windows = QApplication::topLevelWidgets();
        const auto other = std::find_if(windows.begin(), windows.end(), isOther);
        if (other == windows.end())
            return true;
        QApplication::setActiveWindow(*other); // it may ask something: the question comes up with the window that asks
        if (!(*other)->close())
            return false;
    }
}

void f_windowcenter(QWidget *window)
{
    const QRect content = QStyle::alignedRect(Qt::LeftToRight, Qt::AlignCenter, window->size(), room());
    window->move(content.topLeft() - QPoint(0, titleBar));
}
