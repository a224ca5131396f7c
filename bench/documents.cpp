#include "compare.h"
#include "datawindow/datawindow.h"
#include "support/fixture.h"
#include "trading/goodsdocument.h"
#include "trading/w_ware_sales.h"
#include "trading/w_ware_sales_modify.h"
#include <QComboBox>
#include <QPushButton>

/** Some years of a busy shop: 20,000 products, 5,000 parties, 1,000,000 lines in 100,000 documents. */
struct Shop : ProgramTest {
    Shop()
    {
        const QString count = u"WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < %1) "_s;
        Transaction filling;
        SQLCA.execute(u"INSERT INTO commod (idbh, spmc, spbh, spdw, spys, ggxh, spjj, spsj1, kcslmin) "_s +
                      count.arg(20000) + u"SELECT i, '商品' || i, 'B' || i, '个', '--', '--', 3, 5, 1 FROM n"_s);
        SQLCA.execute(u"INSERT INTO clientml (khmc, flag) "_s + count.arg(5000) +
                      u"SELECT '伙伴' || i, CASE i % 5 WHEN 0 THEN '供货商' ELSE '客户' END FROM n"_s);
        SQLCA.execute(
            u"INSERT INTO bill_head (bh, types, rq, khmc, account_rec, ready_money) "_s + count.arg(100000) +
            u"SELECT printf('20%06d-0001', i), CASE i % 5 WHEN 0 THEN '进货' ELSE '销售' END, "
            "datetime('2015-01-01', (i / 30) || ' days'), '伙伴' || (i * 7919 % 5000 + 1), 100, 100 FROM n"_s);
        // Every tenth line is one of twenty best-sellers.
        const QString lines = u"SELECT printf('20%06d-0001', (i - 1) / 10 + 1), i % 10, types, rq, "
                              "'商品' || CASE i % 10 WHEN 0 THEN i / 10 % 20 + 1 ELSE i * 7919 % 20000 + 1 END, "_s;
        const QString ofKind =
            u" FROM n JOIN bill_head ON bh = printf('20%06d-0001', (i - 1) / 10 + 1) WHERE types = "_s;
        SQLCA.execute(u"INSERT INTO ware_sales (bh, idbh, types, rq, spmc, xssl, spsj, xsje, xscb) "_s +
                      count.arg(1000000) + lines + u"1, 5, 5, 3"_s + ofKind + u"'销售'"_s);
        SQLCA.execute(u"INSERT INTO ware_stock (bh, idbh, types, rq, spmc, jhsl, spjj, ysje) "_s + count.arg(1000000) +
                      lines + u"5, 3, 15"_s + ofKind + u"'进货'"_s);
        filling.commit();
        answerMessages = [](const Question &question) { return question.text == u"是否确认保存单据?"; };
    }
    void TestBody() override {}
};

/** An empty sale for the first customer. */
template <class W> static W *opened(const QString &bh = {})
{
    auto *window = openWindow<W>(bh);
    control<QComboBox>(window, "ddlb_1")->setCurrentText(u"伙伴1"_s);
    return window;
}

/** Types a product into a new line. */
static void enterLine(QWidget *window, int product)
{
    auto *list = control<DataWindow>(window, "dw_1");
    control<QPushButton>(window, "cb_1")->click();
    const int row = list->store().rowCount() - 1;
    list->store().setItem(row, u"spmc"_s, u"商品%1"_s.arg(product));
    emit list->itemChanged(row, u"spmc"_s);
}

int main(int argc, char **argv)
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication application(argc, argv);
    benchmark::Initialize(&argc, argv);
    const Shop shop;

    compare(
        "open a sale (under 300 ms) / read the names it offers", [] { delete opened<w_ware_sales>(); },
        [] {
            SQLCA.select<QString>(u"SELECT spmc FROM commod ORDER BY spmc"_s);
            SQLCA.select<QString>(u"SELECT khmc FROM clientml ORDER BY khmc"_s);
        });

    auto *window = opened<w_ware_sales_modify>(u"20000001-0001"_s);
    window->setAttribute(Qt::WA_DeleteOnClose, false); // each save closes it; it then saves once more what it holds
    for (int i = 0; i < 50; ++i)
        enterLine(window, i * 401 + 1);
    const DataStore &lines = control<DataWindow>(window, "dw_1")->store();
    compare(
        "save 50 lines / the bare statements (under 2)", [=] { control<QPushButton>(window, "cb_3")->click(); },
        [&lines] {
            const GoodsDocument document{.bh = u"51"_s,
                                         .khmc = u"伙伴1"_s,
                                         .ywy = {},
                                         .empname = {},
                                         .demo = {},
                                         .rq = QDateTime::currentDateTime(),
                                         .value = 250,
                                         .money = 0,
                                         .open = 250,
                                         .money_char = {}};
            Transaction saving;
            removeDocument(document.bh);
            storeHeader(sale, document);
            storeLines(sale, document.bh, document.rq, lines);
            keepCatalogue(sale, document.bh);
            post(sale, document);
            saving.commit();
        });

    compare(
        "complete a line of a best-seller (under 20 ms) / of a rare product", [=] { enterLine(window, 7); },
        [=] { enterLine(window, 7007); });
    benchmark::RunSpecifiedBenchmarks();
}
