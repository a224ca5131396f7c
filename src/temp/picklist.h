#pragma once
#include "runtime/window.h"

class DataStore;
class DataWindow;
class QLineEdit;

/** What tells one pick list from another. */
struct PickListKind {
    enum Search { None, Beginning, Anywhere }; // where in the names a keyword typed here is looked for

    QString dataobject;
    QString title;
    Search search;
    QString nothingFound; // told in place of an empty list

    static const PickListKind products, barcodes, salePrices, costPrices, parties;
};

/** A pop-up that lists what its keyword finds. Enter or a double-click takes a row. */
class PickList : public Window
{
    Q_OBJECT
public:
    int chosen() const { return taken; } // -1: none
    const DataStore &rows() const;

protected:
    PickList(const PickListKind &kind, const QString &keyword);
    bool opening() override;
    void keyPressEvent(QKeyEvent *) override;

private:
    void narrow(const QString &typed);
    void moveBy(int rows);
    void choose(int row);

    const PickListKind &kind;
    const QString keyword; // that the list opens with
    int taken = -1;
    DataWindow *dw_1;
    QLineEdit *sle_1;
};
