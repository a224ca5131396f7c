#pragma once
#include "runtime/window.h"

class QCheckBox;

/** Asks how to print the opener's document, and has the opener print it. */
class w_printchoose : public Window
{
    Q_OBJECT
public:
    w_printchoose();

protected:
    bool opening(const QString &opener) override;

private:
    void print();

    QString opener_name;
    QCheckBox *cbx_1;
};
