#pragma once
#include "runtime/window.h"

class QCheckBox;

/** Asks how to print a document. */
class w_printchoose : public Window
{
    Q_OBJECT
public:
    w_printchoose();

signals:
    void printa4();

private:
    void print();

    QCheckBox *onA4;
};
