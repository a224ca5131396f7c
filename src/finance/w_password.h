#pragma once
#include "runtime/window.h"

class QComboBox;
class QLineEdit;

/** Changes the password of any operator whose old one is known. */
class w_password : public Window
{
    Q_OBJECT
public:
    w_password();

private:
    void change();
    QComboBox *ddlb_1;                // operators
    QLineEdit *sle_1, *sle_2, *sle_3; // the old password, the new one, and that once more
};
