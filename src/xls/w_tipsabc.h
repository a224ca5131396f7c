#pragma once
#include "runtime/window.h"

/** One line of text in the middle of the screen while the program is busy. Wait opens it; the operator can't close it.
 */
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
 * Shows the wait window for the length of a scope: `Wait wait(u"正在保存,请稍候....."_s);`
 * What the operator clicks or types meanwhile is forgotten, so that an impatient second click saves nothing twice.
 */
class Wait
{
public:
    explicit Wait(const QString &text);
    ~Wait();
    Wait(const Wait &) = delete;

private:
    w_tipsabc window;
};
