#include "xls/w_timer.h"
#include "runtime/clock.h"
#include <QLabel>
#include <QTimer>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

w_timer::w_timer()
{
    setWindowTitle(u"时钟"_s);
    setWindowFlag(Qt::WindowStaysOnTopHint);
    auto *time = add<QLabel>("st_1");
    (new QVBoxLayout(this))->addWidget(time);
    const auto showTime = [time] { time->setText(currentDateTime().toString(u"hh:mm:ss")); };
    showTime();
    auto *timer = new QTimer(this);
    connect(timer, &QTimer::timeout, this, showTime);
    timer->start(1000);
}
