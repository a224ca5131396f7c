#pragma once
#include "runtime/window.h"

class DataWindow;
class QLineEdit;

/** Goes to a row of another window's list by its product, its party or its document number. */
class w_query_khmc : public Window
{
    Q_OBJECT
public:
    w_query_khmc(DataWindow *list, const QString &column); // spmc, khmc or bh

private:
    void find();

    DataWindow *list;
    const QString column;
    QLineEdit *keywordBox;
};
