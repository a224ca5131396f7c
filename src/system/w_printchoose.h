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
    void printa4(); // the operator has chosen A4 paper; the receiver prints the document

private:
    void print();

    QCheckBox *onA4;
};
