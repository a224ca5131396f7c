#pragma once
#include "trading/trade.h"

/** Registers a function that compares a report with what the record of a shop's trade adds up to. recounts.cpp calls
 * all these functions. */
struct Recount {
    explicit Recount(void (*compare)(TradeTest &shop)) { all().push_back(compare); }
    static std::vector<void (*)(TradeTest &)> &all()
    {
        static std::vector<void (*)(TradeTest &)> recounts;
        return recounts;
    }
};

/** The days from `first` to `last`, for which a report is queried. */
struct Period {
    QDate first, last;
    bool holds(const QDateTime &at) const { return first <= at.date() && at.date() <= last; }

    static Period pick(TradeTest &shop)
    {
        const QDate first = shop.now.date().addDays(-shop.pick(0, 60));
        return {first, first.addDays(shop.pick(0, 40))};
    }
    /** Enters these days in a window and presses its query button. */
    void ask(QWidget *window, const char *queryButton) const
    {
        typePeriod(window, first, last);
        press(window, queryButton);
    }
};

/** The numbers in the rows of a report, by the texts that identify each row. */
using Figures = std::map<QString, std::vector<Decimal>>;

/** Returns the rows of a list: the values of the columns `numbers`, by the joined texts of the columns `texts`. An
 * empty cell counts as 0. */
inline Figures figures(QWidget *window, const char *list, const QStringList &texts, const QStringList &numbers)
{
    DataStore &rows = control<DataWindow>(window, list)->store();
    Figures shown;
    for (int row = 0; row < rows.rowCount(); ++row) {
        QStringList key;
        for (const QString &column : texts)
            key << rows.lookUpDisplay(row, rows.columnOf(column)); // also where a sparse column shows nothing
        std::vector<Decimal> &values = shown[key.join(u' ')];
        EXPECT_TRUE(values.empty()) << "two rows of " << key.join(u' ').toStdString();
        for (const QString &column : numbers)
            values.push_back(rows.number(row, column).value_or(0));
    }
    return shown;
}
