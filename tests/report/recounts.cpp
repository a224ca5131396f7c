// Every report agrees with a plain recount of what was traded.
//
// The test enters and changes documents at random through the windows (trading/trade.h) and keeps a record of them.
// After every eighth step it compares each report with what that record adds up to. To include a new report, define a
// Recount beside its other tests:
//
//     static const Recount ranking([](TradeTest &shop) {
//         auto *window = openWindow<w_stock_sales_query_gro>();
//         press(window, "cb_6");
//         … for each row: EXPECT_EQ(what the report shows, what shop.trade adds up to) …
//     });
//
// The recount takes its figures from shop.trade alone: movements(), documents and catalogue, added up in plain C++,
// without a SELECT. Period::pick(shop) gives it another period each time.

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
