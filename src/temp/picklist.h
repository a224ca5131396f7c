#pragma once
#include "runtime/window.h"

class DataStore;
class DataWindow;
class PopupOpener;
class QLineEdit;

/** What tells one pick list from another. */
struct PickListKind {
    enum Search { None, Beginning, Anywhere }; // where in the names a keyword typed here is looked for

    QString dataobject;
    QString title;
    Search search;
    QString nothingFound;                                                  // told in place of an empty list
    bool (*handOver)(PopupOpener &opener, const DataStore &rows, int row); // false: the list stays open

    static const PickListKind products, barcodes, salePrices, costPrices, parties;
};

/** A pop-up that lists what its opener may take, found by window_parm.keyword. Enter or a double-click takes a row. */
class PickList : public Window
{
    Q_OBJECT
protected:
    explicit PickList(const PickListKind &kind);
    bool opening(const QString &opener) override;
    void keyPressEvent(QKeyEvent *) override;

private:
    void narrow(const QString &typed);
    void moveBy(int rows);
    void choose(int row);

    const PickListKind &kind;
    QString caller_name, keyword; // as they were when the list opened
    DataWindow *dw_1;
    QLineEdit *sle_1;
};
