#pragma once
#include "datawindow/datastore.h"
#include "temp/choose.h"
#include "trading/goodskind.h"
#include <functional>
#include <map>

/**
 * How the values of a line were entered, kept while its document is open. A line read from the database has the
 * defaults: its values have been agreed on with the party.
 */
struct LineMemory {
    // Whether the catalogue had the product's name when the operator entered it, in this line or in the one that it
    // was copied from. Stored: the name was read from the database.
    enum Naming { Stored, Known, New } naming = Stored;
    bool isBegun = false;   // the line was just added and waits for its product, even if it is a copy of another
    QStringList typed = {}; // columns that the operator has edited since a product filled the line
    // Other columns from which a save updates the catalogue: the price of a purchase, a scanned barcode, and those that
    // the operator had edited in the line that this one was copied from.
    QStringList forCatalogue = {};
    // Price and cost for a customer who hasn't bought the product before. Empty if confirm() keeps the line's own
    // value: one that was typed, chosen or stored, the cost in a sale, or the price in a purchase.
    std::optional<Decimal> price = {}, cost = {};
};

/**
 * Completes the lines of a goods document while the operator enters them: fills in a product's data and prices, and
 * calculates the amounts. Also tells a save what is new for the catalogue.
 */
class GoodsLines
{
public:
    /** How the operator named a product: by typing its name or number, in the pop-up list, or by its barcode. */
    enum Origin { Typed, Picked, Scanned };

    GoodsLines(const GoodsKind &kind, DataStore &rows) : kind(kind), side(kind.side), rows(rows) {}
    void read(const QString &bh);

    int add();                     // appends a line, for some kinds a copy of the one above, and returns its row
    int addForScan(int here);      // returns the row for a scanned product: `here` if isWaiting(here), or a new one
    bool isWaiting(int row) const; // true if the line was just added, or has neither name nor barcode

    // khmc is the party of the document. A customer gets the price that he paid last.
    void complete(int row, const QString &column, const QString &khmc);                  // after an edit in that column
    void take(int row, const FoundProduct &product, Origin origin, const QString &khmc); // fills in the product's data
    bool hasProduct(int row) const; // false if the name is empty, or was typed and matches no single product
    void retype(int row); // call it when the same name was typed again: a save may then add a deleted product anew
    /** Accepts the line as it stands, at Enter on the name. Looks up the prices again for the present customer. */
    void confirm(int row, const QString &khmc);

    // These return line numbers for an SQL list, such as "1, 3".
    QString linesForCatalogue(const QString &column) const; // lines from which a save updates the catalogue's column
    QString named(LineMemory::Naming naming) const;         // lines with this LineMemory::naming
    /** Returns the sum of the amounts, positive for a return too, or nothing while a line has no amount. */
    std::optional<Decimal> total() const;

private:
    QString numbersOf(const std::function<bool(const LineMemory &)> &isMeant) const;
    const LineMemory &memory(int row) const;
    LineMemory &memory(int row) { return memories[rows.rowId(row)]; }
    void lookUpName(int row, const QString &khmc);
    void lookUpNumber(int row, const QString &khmc);
    void forgetProduct(int row);
    bool isKnown(int row) const; // true if the catalogue has the line's product name
    void noteName(int row);      // records isKnown() for the name just entered, and begins forCatalogue anew
    void price(int row, const FoundProduct &product, Origin origin, const QString &khmc);
    void lookUpPrice(int row, const QString &khmc);
    void updateAmount(int row); // calculates the amount, and corrects the signs of a return
    void reset(int row, const QString &column);

    const GoodsKind &kind;
    const GoodsSide &side;
    DataStore &rows;
    std::map<int, LineMemory> memories; // by DataStore::rowId(), which a line keeps when others are deleted
};
