#include "runtime/window.h"
#include <QAbstractButton>
#include <QApplication>
#include <QKeyEvent>
#include <QPointer>
#include <QScreen>

Window::Window(const QString &name) : QDialog(nullptr, Qt::Window)
{
    setObjectName(name);
    setAttribute(Qt::WA_DeleteOnClose);
}

bool Window::openWith(const QString &parameter, bool waits)
{
    if (waits)
        setParent(QApplication::activeWindow(), windowFlags()); // stays above its opener
    if (!opening(parameter)) {
        deleteLater();
        return false;
    }
    adjustSize();
    f_windowcenter(this);
    if (waits)
        exec();
    else
        show();
    return true;
}

void Window::closeEvent(QCloseEvent *event)
{
    if (closing())
        QDialog::closeEvent(event);
    else
        event->ignore();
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
        if (auto *button = qobject_cast<QAbstractButton *>(focusWidget()); button && !event->isAutoRepeat())
            button->click();
        break;
    default:
        QDialog::keyPressEvent(event);
    }
}

Window *openedWindow(const QString &name)
{
    for (QWidget *window : QApplication::topLevelWidgets())
        if (window->objectName() == name && window->isVisible())
            return qobject_cast<Window *>(window);
    return nullptr;
}

bool closeWindowsBefore(QWidget *frame)
{
    const QWidgetList windows = QApplication::topLevelWidgets();
    for (const QPointer<QWidget> &window :
         QList<QPointer<QWidget>>(windows.begin(), windows.end())) // closing one may end others
        if (window && window != frame && window->isVisible() && !window->close())
            return false;
    return true;
}

void f_windowcenter(QWidget *window)
{
    const QSize screen = QGuiApplication::primaryScreen()->size();
    window->move((screen.width() - window->width()) / 2, (screen.height() - window->height()) / 2);
}
