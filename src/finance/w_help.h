#pragma once
#include "runtime/window.h"

/** The operators' guide, src/finance/help/guide.md, beside whatever they are working in. */
class w_help : public Window
{
    Q_OBJECT
public:
    w_help();
};
