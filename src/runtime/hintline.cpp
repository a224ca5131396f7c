#include "runtime/hintline.h"
#include <QTimer>

using namespace Qt::StringLiterals;

HintLine::HintLine(QWidget *parent) : QLabel(parent)
{
    setTextFormat(Qt::PlainText);
    setWordWrap(true);
}

void HintLine::say(const QString &hint) { setText(QString(hint).replace(u'\r', u'\n')); }

void HintLine::blink()
{
    auto *timer = new QTimer(this);
    connect(timer, &QTimer::timeout, this, [this] {
        QPalette colors = palette();
        colors.setColor(foregroundRole(), colors.color(foregroundRole()) == Qt::red ? Qt::blue : Qt::red);
        setPalette(colors);
    });
    timer->start(500);
}
