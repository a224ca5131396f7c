#include "xls/w_tipsabc.h"
#include <QApplication>
#include <QDeadlineTimer>
#include <QLabel>
#include <QVBoxLayout>
#include <QWindow>

using namespace Qt::StringLiterals;

w_tipsabc::w_tipsabc(const QString &text)
{
    auto *label = add<QLabel>("st_1", text.isEmpty() ? u"请稍候....."_s : text);
    label->setTextFormat(Qt::PlainText);
    label->setFrameShape(QFrame::StyledPanel);
    label->setMargin(32);
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins({});
    layout->addWidget(label);
}

bool w_tipsabc::opening()
{
    // A tooltip never takes the keyboard from the active window. A dialog does and, after short work, GNOME and KDE
    // don't tell Qt that the window has it again: Alt+letter would do nothing.
    setParent(parentWidget(), Qt::ToolTip);
    return true;
}

BusyMessage::BusyMessage(const QString &text) : window(text)
{
    // When a question has just closed, the keyboard is still on its way back to the window below. It must arrive before
    // `block` opens, or Qt would send it on to `block`.
    for (QDeadlineTimer patience(200); !QGuiApplication::focusWindow() && !patience.hasExpired();)
        QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
    block.setAttribute(Qt::WA_DontShowOnScreen);
    block.setWindowModality(Qt::ApplicationModal);
    block.show();
    window.showWindow();
    // The window must be painted before the work begins, since no events are processed during the work. It can be
    // painted only when the desktop has made it visible (exposed), which may take a moment.
    QDeadlineTimer patience(200);
    do
        QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
    while (!window.windowHandle()->isExposed() && !patience.hasExpired());
}

/** Discards the clicks and keys of the meantime, which `block` keeps from the other windows. */
BusyMessage::~BusyMessage() { QCoreApplication::processEvents(); }
