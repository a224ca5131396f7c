// Every report agrees with a plain recount of what was traded.
//
// A shop trades at random through the windows (trading/trade.h), and now and then each report is compared with what
// the record of that trade adds up to. A new report joins by a Recount beside its other tests:
//
//     static const Recount ranking([](TradeTest &shop) {
//         auto *window = openWindow<w_stock_sales_query_gro>();
//         press(window, "cb_6");
//         … for each row: EXPECT_EQ(what it shows, what shop.trade says) …
//     });
//
// The recount takes its figures from shop.trade alone: movements(), documents and catalogue, added up in plain C++,
// without a SELECT. shop.pick(1, 30) gives it another period each time.

#include "report/recount.h"

TEST_F(TradeTest, EveryReportAgreesWithARecount)
{
    refused.merge(std::set{u"是否隐藏库存数量为零的商品？"_s, u"是否过滤销售数量为零的商品？"_s});
    for (int step = 1; step <= 160 && !HasFailure(); ++step) {
        SCOPED_TRACE(step);
        happen();
        if (step % 8 == 0)
            for (const auto compare : Recount::all()) {
                compare(*this);
                deleteWindows();
            }
    }
}
