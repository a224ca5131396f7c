#pragma once
#include "runtime/window.h"

/** A text in the middle of the screen while the program is busy. BusyMessage opens it; the operator can't close it. */
class w_tipsabc : public Window
{
    Q_OBJECT
public:
    explicit w_tipsabc(const QString &text);

protected:
    bool opening() override;
    bool closing() override { return false; }
};

/**
 * Shows the wait window until the end of the scope: `BusyMessage message(u"正在保存,请稍候....."_s);`
 * Clicks and keys in the meantime are ignored, so that an impatient second click doesn't save a document twice.
 */
class BusyMessage
{
public:
    explicit BusyMessage(const QString &text);
    ~BusyMessage();
    BusyMessage(const BusyMessage &) = delete;

private:
    QWidget block; // modal, so that no window takes clicks or keys, but never on the screen
    w_tipsabc window;
};
