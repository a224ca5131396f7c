#pragma once
#include "report/recount.h"

/** A document or an opening balance with the sums that the journal and the balance of its party must show. */
struct Booking {
    enum Source { Goods, Cash, Opening } source;
    QDateTime at;
    QString bh, types, party;
    bool receivable, income;    // whether it changes a receivable, not a payable; whether money comes in
    Decimal worth, money, owed; // its value, the money that moved, the change of the balance; negative for a return

    bool isIncome() const { return source == Goods ? receivable : income; } // a sales return is negative income
};

/** Returns all bookings in the order of their days and numbers. Opening balances come first on their day. */
inline std::vector<Booking> bookings(const Trade &trade)
{
    std::vector<Booking> all;
    for (const auto &[bh, document] : trade.documents) {
        const Trade::Kind &kind = *document.kind;
        const Decimal worth = document.sign() * document.value(), money = document.sign() * document.paid;
        all.push_back({Booking::Goods, document.at, bh, kind.types, document.party, kind.sells,
                       kind.sells != kind.isReturn, worth, money, worth - money});
    }
    for (const auto &[bh, document] : trade.cash) {
        const Trade::CashKind &kind = *document.kind;
        all.push_back({Booking::Cash, document.at, bh, kind.types, document.party, kind.receivable, kind.income,
                       document.value, document.money, kind.value * document.value + kind.money * document.money});
    }
    for (const bool receivable : {false, true})
        for (const Trade::Balance &opening : trade.openingBalances[receivable]) {
            const QString types = receivable ? u"期初应收款"_s : u"期初应付款"_s;
            all.push_back({Booking::Opening, opening.at, types, types, opening.party, receivable, receivable, 0, 0,
                           opening.amount});
        }
    std::ranges::sort(all, {}, [](const Booking &booking) {
        return std::tuple(booking.at.date(), booking.source != Booking::Opening, booking.bh);
    });
    return all;
}
