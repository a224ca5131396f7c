#pragma once
#include "runtime/window.h"

class QComboBox;
class QLineEdit;

/** Changes the password of any operator, after his old one has been typed. */
class w_password : public Window
{
    Q_OBJECT
public:
    w_password();

private:
    void change();
    QComboBox *operatorBox;
    QLineEdit *oldPassword, *newPassword, *repeated;
};
