#pragma once
#include "trading/trade.h"

/** A report beside what it must say, whatever happened in the shop; recounts.cpp compares all there are. */
struct Recount {
    explicit Recount(void (*compare)(TradeTest &shop)) { all().push_back(compare); }
    static std::vector<void (*)(TradeTest &)> &all()
    {
        static std::vector<void (*)(TradeTest &)> recounts;
        return recounts;
    }
};

/** Some days in which the shop may have traded. */
struct Period {
    QDate first, last;
    bool holds(const QDateTime &at) const { return first <= at.date() && at.date() <= last; }

    static Period pick(TradeTest &shop)
    {
        const QDate first = shop.now.date().addDays(-shop.pick(0, 60));
        return {first, first.addDays(shop.pick(0, 40))};
    }
    /** Queries a window for these days. */
    void ask(QWidget *window, const char *queryButton) const
    {
        typePeriod(window, first, last);
        press(window, queryButton);
    }
};

/** Numbers by the texts that they belong to. */
using Figures = std::map<QString, std::vector<Decimal>>;

/** What a list shows, row by row: the numbers of some columns by the texts of others. An empty cell counts as 0. */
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
