#pragma once
#include "runtime/window.h"

/** Empties the database: of all business, and of the catalogues too if the operator wants that. */
class w_system : public Window
{
    Q_OBJECT
public:
    w_system();

private:
    void initialise();
};
