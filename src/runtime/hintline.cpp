#include "runtime/hintline.h"

HintLine::HintLine(QWidget *parent) : QLabel(parent)
{
    setTextFormat(Qt::PlainText);
    setWordWrap(true);
    connect(&timer, &QTimer::timeout, this, [this] {
        QPalette colors = palette();
        colors.setColor(foregroundRole(), colors.color(foregroundRole()) == Qt::red ? Qt::blue : Qt::red);
        setPalette(colors);
    });
}

void HintLine::say(const QString &hint) { setText(QString(hint).replace(u'\r', u'\n')); }

void HintLine::blink(bool on)
{
    if (on)
        timer.start(500);
    else
        timer.stop();
}
