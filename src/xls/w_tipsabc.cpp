#include "xls/w_tipsabc.h"
#include <QApplication>
#include <QDeadlineTimer>
#include <QLabel>
#include <QVBoxLayout>
#include <QWindow>

using namespace Qt::StringLiterals;

w_tipsabc::w_tipsabc(const QString &text)
{
    setWindowFlags(Qt::SplashScreen | Qt::FramelessWindowHint);
    setAttribute(Qt::WA_ShowWithoutActivating);
    setModal(true); // no other window takes clicks or keys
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
    setParent(QApplication::activeWindow(), windowFlags()); // the active window gets the keyboard back afterwards
    return true;
}

BusyMessage::BusyMessage(const QString &text) : window(text)
{
    window.showWindow();
    // The window must be painted before the work begins, since no events are processed during the work. It can be
    // painted only when the desktop has made it visible (exposed), which may take a moment.
    QDeadlineTimer patience(200);
    do
        QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
    while (!window.windowHandle()->isExposed() && !patience.hasExpired());
}

/** Discards the clicks and keys of the meantime: the modal window, which is still open, blocks them. */
BusyMessage::~BusyMessage() { QCoreApplication::processEvents(); }
