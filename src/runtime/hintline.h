#pragma once
#include <QLabel>
#include <QTimer>

/** The line that tells the operator what a field is for. It blinks, red and blue, where the window wants that. */
class HintLine : public QLabel
{
    Q_OBJECT
public:
    explicit HintLine(QWidget *parent = nullptr);
    void say(const QString &hint);
    void blink(bool on = true);

private:
    QTimer timer;
};
