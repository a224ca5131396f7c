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
            key << rows.index(row, rows.columnOf(column)).data().toString();
        std::vector<Decimal> &values = shown[key.join(u' ')];
        EXPECT_TRUE(values.empty()) << "two rows of " << key.join(u' ').toStdString();
        for (const QString &column : numbers)
            values.push_back(rows.number(row, column).value_or(0));
    }
    return shown;
}
