#pragma once
#include "runtime/window.h"

/** A clock that stays above all other windows. */
class w_timer : public Window
{
    Q_OBJECT
public:
    w_timer();
};
