#pragma once
#include "runtime/window.h"

/** Deletes all documents, stock and accounts from the database, and the catalogues too if the operator wants that. */
class w_system : public Window
{
    Q_OBJECT
public:
    w_system();

private:
    void initialise();
};
