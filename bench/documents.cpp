#include "compare.h"
#include "datawindow/datawindow.h"
#include "shop.h"
#include "trading/documenteditor.h"
#include "trading/goodsdocument.h"
#include "trading/w_ware_sales.h"
#include <QComboBox>

/** Opens a new or stored sale in a window of class W, and enters the customer 伙伴1. */
template <class W, class... Given> static W *opened(const Given &...given)
{
    auto *window = openWindowOn<W>(given...);
    control<QComboBox>(window, "ddlb_1")->setCurrentText(u"伙伴1"_s);
    return window;
}

/** Adds a line and enters a product in it. */
static void enterLine(QWidget *window, int product)
{
    auto *list = control<DataWindow>(window, "dw_1");
    press(window, "cb_1");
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
    answerMessages = [](const Question &question) { return question.text == u"是否确认保存单据?"; };

    compare(
        "open a sale / read the names it offers", 2, [] { delete opened<w_ware_sales>(); },
        [] {
            SQLCA.select<QString>(u"SELECT spmc FROM commod ORDER BY spmc"_s);
            SQLCA.select<QString>(u"SELECT khmc FROM clientml ORDER BY khmc"_s);
        });

    auto *window = opened<w_ware_sales_modify>(u"20000001-0001"_s);
    window->setAttribute(Qt::WA_DeleteOnClose, false); // each save closes the window; kept in memory, it can save again
    for (int i = 0; i < 50; ++i)
        enterLine(window, i * 401 + 1);
    DataStore &lines = control<DataWindow>(window, "dw_1")->store();
    compare(
        "save 50 lines / the bare statements", 2, [=] { press(window, "cb_3"); },
        [&lines] {
            const GoodsDocument document{.bh = u"51"_s,
                                         .khmc = u"伙伴1"_s,
                                         .ywy = {},
                                         .empname = {},
                                         .demo = {},
                                         .rq = QDateTime::currentDateTime(),
                                         .value = 250,
                                         .money = 0,
                                         .unpaid = 250,
                                         .money_char = {}};
            Transaction saving;
            removeDocument(document.bh);
            storeHeader(sale, document);
            storeLines(sale, document.bh, document.rq, lines);
            updateCatalogue(sale, document.bh, GoodsLines(sale, lines));
            post(sale, document);
            saving.commit();
        });

    compare(
        "complete a line of a best-seller / of a rare product", 20, [=] { enterLine(window, 7); },
        [=] { enterLine(window, 7007); });
    benchmark::RunSpecifiedBenchmarks();
}
