#pragma once
#include "datawindow/datastore.h"
#include "temp/choose.h"
#include "trading/goodskind.h"
#include <functional>
#include <map>

/** What a line knows beside its values. One that was stored knows nothing: all of it has been agreed on. */
struct LineMemory {
    // Whether its product was named since then, or that of the line that it is a copy of: one that the catalogue knew
    // at that moment, or a new one.
    enum Naming { Stored, Known, New } naming = Stored;
    bool isBegun = false;   // it was just added, and waits for its product, even if it is a copy of another
    QStringList typed = {}; // the columns that the operator has written since a product brought its data
    QStringList said = {};  // others that the catalogue learns: a price, a scanned barcode, what the copied line says
    // What the product is sold for, and costs, where the customer hasn't bought it before. Nothing: the line's own
    // value was typed, chosen or stored, and stays, whoever the customer is.
    std::optional<Decimal> price = {}, cost = {};
};

/** How the lines of a goods document behave while they are entered: what each is worth, what a product brings along. */
class GoodsLines
{
public:
    enum Origin { Typed, Picked, Scanned }; // how a product came into its line

    GoodsLines(const GoodsKind &kind, DataStore &rows) : kind(kind), side(kind.side), rows(rows) {}
    void read(const QString &bh);

    int add();                // as the operator goes on from the line above; where it stands
    int addForScan(int here); // the same for a scanned product. The line that is here takes it, if it waits for one
    bool isWaiting(int row) const;

    void write(int row, const QString &column, const QString &khmc); // what follows after the operator has
    void take(int row, const ChosenProduct &product, Origin origin, const QString &khmc);
    bool isSettled(int row) const; // its name is that of a product
    void retype(int row);          // the same name, which is a new one if its product has gone
    /** Enter on the name: the line is meant as it is. By now the customer may be one who pays another price. */
    void confirm(int row, const QString &khmc);

    // The numbers of lines, as SQL lists them.
    QString news(const QString &column) const; // that tell the catalogue something; the rest it knows, or knows better
    QString named(LineMemory::Naming naming) const;
    std::optional<Decimal> total() const; // positive for a return too; nothing while a line lacks its amount

private:
    QString numbersOf(const std::function<bool(const LineMemory &)> &isMeant) const;
    const LineMemory &memory(int row) const;
    LineMemory &memory(int row) { return memories[rows.placeOf(row)]; }
    void lookUpName(int row, const QString &khmc);
    void lookUpNumber(int row, const QString &khmc);
    void forgetProduct(int row);
    bool isKnown(int row) const; // to the catalogue
    void noteName(int row);      // that was just given
    void price(int row, const ChosenProduct &product, Origin origin, const QString &khmc);
    void lookUpPrice(int row, const QString &khmc);
    void settle(int row); // the amount, and the signs of a return
    void reset(int row, const QString &column);

    const GoodsKind &kind;
    const GoodsSide &side;
    DataStore &rows;
    std::map<int, LineMemory> memories; // by the places of the lines
};
