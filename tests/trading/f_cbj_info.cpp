#include "trading/f_cbj_info.h"
#include "support/fixture.h"

TEST_F(ProgramTest, CostIsTheAverageOfTheLatestPurchasesInStock)
{
    const auto number = [](double value) { return *Decimal::parse(QString::number(value)); };
    struct Purchase {
        double quantity, price;
    };
    struct {
        std::vector<Purchase> purchases; // oldest first; negative quantities are returns
        double sold;
        QString cost;
    } const cases[] = {
        {{{5, 9}, {8, 3}, {6, 2}}, 9, u"2.4"_s}, // 6 at 2 and 4 at 3
        {{{3, 7}, {4, 3}, {6, 2}}, 3, u"2.4"_s}, // exactly the two latest purchases
        {{{10, 5}}, 6, u"5"_s},
        {{{1, 2}, {2, 1}}, 0, u"1.333333333333333333"_s}, // not rounded to two places
        {{{10, 5}, {10, 8}, {-10, 8}}, 0, u"5"_s},        // what was sent back is not in stock
        {{{10, 5}, {10, 8}, {-4, 5}}, 0, u"6.875"_s},     // 10 at 8 and 6 at 5
        {{{10, 5}, {-4, 3}}, 0, u"5"_s},                  // at a price that nobody paid
        {{{10, 8}, {-2, 8}}, -2, u"8"_s},                 // a customer had returned them, from before the books began
        {{{0.1, 4}, {0.2, 4}}, 0.3, u"1.5"_s},            // no stock: the catalogue's price
        {{{1, 4}}, 2, u"1.5"_s},
        {{}, 0, u"1.5"_s},
    };
    int test = 0;
    for (const auto &[purchases, sold, cost] : cases) {
        const QString spmc = QString::number(++test);
        Transaction writing;
        SQLCA.execute(u"INSERT INTO commod (spmc, spjj) VALUES (?, ?)"_s, spmc, number(1.5));
        int day = 0;
        for (const auto &[quantity, price] : purchases) {
            ++day;
            SQLCA.execute(u"INSERT INTO ware_stock (bh, idbh, types, rq, spmc, jhsl, spjj, ysje) "
                          "VALUES (?, ?, '', ?, ?, ?, ?, 0)"_s,
                          spmc, 10 - day, QDate(2024, 1, day), spmc, number(quantity), number(price));
        }
        SQLCA.execute(u"INSERT INTO ware_sales (bh, idbh, types, rq, spmc, xssl, spsj, xsje, xscb) "
                      "VALUES (?, 1, '', ?, ?, ?, 0, 0, 0)"_s,
                      spmc, QDate(2024, 2, 1), spmc, number(sold));
        writing.commit();
        EXPECT_EQ(f_cbj_info(spmc).toString(), cost) << "case " << test;
    }
    EXPECT_EQ(f_cbj_info(u"unknown"_s), Decimal(0));
}
