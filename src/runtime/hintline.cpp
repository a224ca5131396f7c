#include "runtime/hintline.h"

HintLine::HintLine(const QString &hint, QWidget *parent) : QLabel(parent)
{
    setTextFormat(Qt::PlainText);
    setWordWrap(true);
    say(hint);
    connect(&timer, &QTimer::timeout, this, [this] {
        QPalette colors = palette();
        colors.setColor(foregroundRole(), colors.color(foregroundRole()) == Qt::red ? Qt::blue : Qt::red);
        setPalette(colors);
    });
    timer.start(500);
}

void HintLine::say(const QString &hint) { setText(QString(hint).replace(u'\r', u'\n')); }
