#pragma once
#include "runtime/window.h"

class QComboBox;
class QLineEdit;

/** Checks an operator's password, loads his name and rights, and opens the main window. */
class w_login : public Window
{
    Q_OBJECT
public:
    w_login();

protected:
    void keyPressEvent(QKeyEvent *) override;

private:
    void logIn();
    QComboBox *operatorBox;
    QLineEdit *password;
};
