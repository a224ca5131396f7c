#pragma once
#include "runtime/window.h"

class DataWindow;
class QLineEdit;

/** Searches a list in another window for a product, a party or a document number, and makes its row current. */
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
