#pragma once
#include "runtime/window.h"

class w_about : public Window
{
    Q_OBJECT
public:
    w_about();
};
