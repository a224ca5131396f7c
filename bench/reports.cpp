#include "compare.h"
#include "datawindow/definition.h"
#include "report/balances.h"
#include "report/documentlist.h"
#include "report/linelist.h"
#include "report/w_account_sort.h"
#include "report/w_report_day_query.h"
#include "report/w_report_in_ex.h"
#include "report/w_stock_sales_group.h"
#include "report/w_stock_sales_query.h"
#include "report/w_stock_sales_query_gro.h"
#include "report/w_stock_sales_spmc.h"
#include "report/w_ware_sales_date.h"
#include "shop.h"
#include <QComboBox>

/** Runs a statement and fetches its rows, to measure what the database alone needs for them. */
static void read(const QString &sql, const std::vector<Value> &arguments = {})
{
    Statement statement(sql);
    statement.execute(arguments);
    while (statement.fetch())
        ;
}

int main(int argc, char **argv)
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication application(argc, argv);
    benchmark::Initialize(&argc, argv);
    const Shop shop;
    answerMessages = [](const Question &) { return false; };
    const QDate newYear(2020, 1, 1), nextYear(2021, 1, 1);

    // The references are the bare statements of the reports. A high ratio is right where the statements are quick: then
    // most of the time is spent on showing the list or on opening its window.
    auto *stock = openWindow<w_stock_sales_group>();
    const QString newestFirst = u"SELECT %1, jhsl, spjj FROM ware_stock ORDER BY rq DESC, bh DESC, idbh DESC"_s;
    const QString sums = u"SELECT %1, sum(xssl), max(rq) FROM ware_sales GROUP BY 1"_s;
    const QString detail = u"spmc || spbh || ggxh || spys || mdmc"_s;
    compare(
        "stock by name", 2, [=] { press(stock, "cb_1"); },
        [=] {
            read(newestFirst.arg(u"spmc"_s));
            read(sums.arg(u"spmc"_s));
        });
    auto *details = new w_stock_sales_group;
    control<QComboBox>(details, "ddlb_1")->setCurrentIndex(1);
    compare(
        "stock in detail", 2, [=] { press(details, "cb_1"); },
        [=] {
            read(newestFirst.arg(detail));
            read(sums.arg(detail));
        });
    auto *summary = openWindow<w_stock_sales_query>();
    typePeriod(summary, newYear, nextYear.addDays(-1));
    compare(
        "purchases, sales and stock of a year", 1.5, [=] { press(summary, "cb_6"); },
        [=] {
            read(Definition::load(u"dw_stock_sales_query"_s).select, {newYear, newYear, nextYear, nextYear});
        });
    compare(
        "movements of a best-seller", 3.5, [] { delete openWindowOn<w_stock_sales_spmc>(QStringList(u"商品7"_s)); },
        [] {
            read(u"SELECT * FROM ware_stock WHERE spmc = '商品7' ORDER BY rq"_s);
            read(u"SELECT * FROM ware_sales WHERE spmc = '商品7' ORDER BY rq"_s);
        });

    const auto queried = [](QWidget *window, const char *button, QDate end) {
        typePeriod(window, {2020, 1, 1}, end.addDays(-1));
        return [=] { press(window, button); };
    };
    const auto retrieved = [](const QString &dataobject, const std::vector<Value> &arguments) {
        return [=] {
            const Definition list = Definition::load(dataobject);
            std::vector<Value> placed;
            for (int place : list.argumentOrder)
                placed.push_back(arguments[size_t(place)]);
            read(list.select, placed);
        };
    };
    const QDate february(2020, 2, 1);
    compare("documents of a month", 6, queried(openWindow<w_ware_sales_query_dj>(), "cb_6", february),
            retrieved(u"dw_goods_documents"_s, {u"销售"_s, newYear, february, {}}));
    compare("sales lines of a year", 1.5, queried(openWindow<w_ware_sales_query>(), "cb_4", nextYear),
            retrieved(u"dw_sales_lines"_s, {u"销售"_s, newYear, nextYear, u"%"_s, {}}));
    auto *ranking = openWindow<w_stock_sales_query_gro>();
    control<QComboBox>(ranking, "ddlb_1")->setCurrentIndex(1);
    compare("what each customer bought in a year", 1.5, queried(ranking, "cb_6", nextYear),
            retrieved(u"dw_sales_ranking_by_customer"_s, {newYear, nextYear}));
    compare("the sales days of a year", 1.5, queried(openWindow<w_ware_sales_date>(), "cb_6", nextYear),
            retrieved(u"dw_sales_days"_s, {newYear, nextYear}));
    compare("the journal of a month", 5, queried(openWindow<w_report_in_ex>(), "cb_1", february),
            retrieved(u"dw_report_in_ex"_s, {newYear, february, {}, {}}));
    compare("what each day of a year brought", 1.5, queried(openWindow<w_report_day_query>(), "cb_6", nextYear),
            retrieved(u"dw_business_days"_s, {newYear, nextYear}));
    compare(
        "the business at a glance", 1.5, [] { delete openWindow<w_account_sort>(); },
        retrieved(u"dw_account_sort"_s, {newYear, february, nextYear}));
    compare(
        "what each customer owes", 2, [] { delete openWindow<w_report_cred_group>(); },
        retrieved(u"dw_balances"_s, {u"receivable"_s, 0, {}, {}, {}}));
    benchmark::RunSpecifiedBenchmarks();
}
