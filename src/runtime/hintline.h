#pragma once
#include <QLabel>
#include <QTimer>

/** The line that tells the operator what a field is for. It blinks, red and blue, unless its window holds it still. */
class HintLine : public QLabel
{
    Q_OBJECT
public:
    HintLine(const QString &hint, QWidget *parent);
    void say(const QString &hint);
    void holdStill() { timer.stop(); }

private:
    QTimer timer;
};
