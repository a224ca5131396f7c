#pragma once
#include "runtime/window.h"

class DataStore;
class DataWindow;
class QLineEdit;

/** What differs between the pick lists. */
struct PickListKind {
    enum Search { None, Beginning, Anywhere }; // where in a name the typed text must be; None: no search field

    QString dataobject;
    QString title;
    Search search;
    QString name;         // the column with the names, for lists that can be searched
    QString nothingFound; // the message shown instead of an empty list; empty: the list opens all the same

    static const PickListKind products, barcodes, salePrices, costPrices, parties;
};

/** A pop-up with the rows that match a keyword. The operator chooses one by Enter or a double-click. */
class PickList : public Window
{
    Q_OBJECT
public:
    int chosen() const { return taken; } // the number of the chosen row, or -1
    const DataStore &rows() const;

protected:
    PickList(const PickListKind &kind, const QString &keyword, const QString &spbh = {});
    bool opening() override;
    void keyPressEvent(QKeyEvent *) override;

private:
    void narrow(const QString &typed);
    void moveBy(int rows);
    void choose(int row);

    const PickListKind &kind;
    const QString keyword; // what the caller asked for; a text in the search field counts instead
    const QString spbh;    // the number of the product to preselect, if several have the name
    int taken = -1;
    DataWindow *list;
    QLineEdit *search;
};

/** Lists products by a part of their name or number, or by a whole barcode. */
class w_ware_stock_spmc_find : public PickList
{
    Q_OBJECT
public:
    w_ware_stock_spmc_find(const QString &keyword, const QString &spbh)
        : PickList(PickListKind::products, keyword, spbh)
    {
    }
};

/** Lists the barcodes of all products whose name is the keyword. */
class w_ware_stock_sptm_find : public PickList
{
    Q_OBJECT
public:
    explicit w_ware_stock_sptm_find(const QString &keyword) : PickList(PickListKind::barcodes, keyword) {}
};

/** Lists the preset sale prices of all products whose name is the keyword. */
class w_commod_lsjchoose : public PickList
{
    Q_OBJECT
public:
    explicit w_commod_lsjchoose(const QString &keyword) : PickList(PickListKind::salePrices, keyword) {}
};

/** Lists the purchases of all products whose name is the keyword, with their prices, the latest first. */
class w_commod_cbjchoose : public PickList
{
    Q_OBJECT
public:
    explicit w_commod_cbjchoose(const QString &keyword) : PickList(PickListKind::costPrices, keyword) {}
};

/** Lists customers, suppliers, and items of income and expense by a part of their name. */
class w_gysml_find : public PickList
{
    Q_OBJECT
public:
    explicit w_gysml_find(const QString &keyword) : PickList(PickListKind::parties, keyword) {}
};
