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

    // A new last line; where it stands.
    int add(); // as the operator goes on from the line above
    int addEmpty();

    /** Fills a line by the name or number that was typed into that column, if it is a product's. */
    void lookUp(int row, const QString &column, const QString &khmc);
    void take(int row, const ChosenProduct &product, Origin origin, const QString &khmc);

    /** Brings the customer's price, if he has one, into a line that has another customer's. */
    void followParty(int row, const QString &khmc);

    void settle(int row);                 // after a change: the line's amount, and the signs of a return
    std::optional<Decimal> total() const; // positive for a return too; nothing while a line lacks its amount

private:
    void set(int row, const QString &column, const Value &value);
    void forgetProduct(int row);
    void price(int row, const ChosenProduct &product, Origin origin, const QString &khmc);

    const GoodsKind &kind;
    const GoodsSide &side;
    DataStore &rows;
};
