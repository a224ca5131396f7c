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
    setParent(QApplication::activeWindow(), windowFlags()); // which has the keyboard again afterwards
    return true;
}

Wait::Wait(const QString &text) : window(text)
{
    window.openUp();
    // It can't paint itself once the work has begun, and not before the screen has made room for it.
    QDeadlineTimer patience(200);
    do
        QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
    while (!window.windowHandle()->isExposed() && !patience.hasExpired());
}

Wait::~Wait() { QCoreApplication::processEvents(); }
