#pragma once
#include "runtime/window.h"

/** Shows the operators' guide, src/finance/help/guide.md. Other windows can be used while it is open. */
class w_help : public Window
{
    Q_OBJECT
public:
    w_help();
};
