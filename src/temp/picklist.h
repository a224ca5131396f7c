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
    QString name;         // their column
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
    PickList(const PickListKind &kind, const QString &keyword, const QString &spbh = {});
    bool opening() override;
    void keyPressEvent(QKeyEvent *) override;

private:
    void narrow(const QString &typed);
    void moveBy(int rows);
    void choose(int row);

    const PickListKind &kind;
    const QString keyword; // that the list opens with
    const QString spbh;    // of the product that is current then, if several have the name
    int taken = -1;
    DataWindow *list;
    QLineEdit *search;
};

/** Finds a product by a part of its name. */
class w_ware_stock_spmc_find : public PickList
{
    Q_OBJECT
public:
    w_ware_stock_spmc_find(const QString &keyword, const QString &spbh)
        : PickList(PickListKind::products, keyword, spbh)
    {
    }
};

/** The barcodes of the product in the opener's line. */
class w_ware_stock_sptm_find : public PickList
{
    Q_OBJECT
public:
    explicit w_ware_stock_sptm_find(const QString &keyword) : PickList(PickListKind::barcodes, keyword) {}
};

/** The preset sale prices of the product in the opener's line. */
class w_commod_lsjchoose : public PickList
{
    Q_OBJECT
public:
    explicit w_commod_lsjchoose(const QString &keyword) : PickList(PickListKind::salePrices, keyword) {}
};

/** What the product in the opener's line was bought for, the latest purchase first. */
class w_commod_cbjchoose : public PickList
{
    Q_OBJECT
public:
    explicit w_commod_cbjchoose(const QString &keyword) : PickList(PickListKind::costPrices, keyword) {}
};

/** Finds a customer, a supplier, or an income or expense item. */
class w_gysml_find : public PickList
{
    Q_OBJECT
public:
    explicit w_gysml_find(const QString &keyword) : PickList(PickListKind::parties, keyword) {}
};
