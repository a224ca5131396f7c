#pragma once
#include "temp/choose.h"
#include "trading/goodskind.h"

class DataStore;

/** How the lines of a goods document behave while they are entered: what each is worth, what a product brings along. */
class GoodsLines
{
public:
    enum Origin { Typed, Picked, Scanned }; // how a product came into its line

    GoodsLines(const GoodsKind &kind, DataStore &rows) : kind(kind), side(kind.side), rows(rows) {}

    // Where the new line stands.
    int add();        // as the operator goes on from the line above
    int addForScan(); // or the last one, if nobody has written into it

    /** Fills a line by the name, number or barcode that was typed into that column, if it is a product's. */
    void lookUp(int row, const QString &column, const QString &khmc);
    void take(int row, const ChosenProduct &product, Origin origin, const QString &khmc);
    bool isSettled(int row) const; // its name is a product's
    /** The product whose barcode was typed over another product's name, which the line has back by then. */
    std::optional<ChosenProduct> scannedOver(int row);

    // A price or cost that the program has found is looked up again, since the customer may be another one by now. One
    // that the operator has chosen, or that was stored, stays.
    void lookUpPrice(int row, const QString &khmc);
    void keep(int row, const QString &column);

    void settle(int row);                 // after a change: the line's amount, and the signs of a return
    std::optional<Decimal> total() const; // positive for a return too; nothing while a line lacks its amount

private:
    void set(int row, const QString &column, const Value &value);
    bool isTyped(int row, const QString &column) const;
    void forgetProduct(int row);
    void price(int row, const ChosenProduct &product, Origin origin, const QString &khmc);

    const GoodsKind &kind;
    const GoodsSide &side;
    DataStore &rows;
};
