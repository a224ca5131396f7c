#pragma once
#include <QLabel>
#include <QTimer>

/** A line of text that tells the operator what to do in a field. It blinks red and blue until holdStill() is called. */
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
