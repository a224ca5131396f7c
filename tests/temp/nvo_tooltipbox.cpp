#include "temp/nvo_tooltipbox.h"
#include "support/fixture.h"
#include "support/lists.h"
#include <QToolTip>

TEST(StockTip, ShowsTheLatestStockAlsoWhereTheClickOpensACell)
{
    DataWindow list;
    list.setDefinition(
        Definition::parse(R"(columns = [{ name = "a", type = "char", width = 99, tab = 1 }])", u"list"_s));
    list.store().insertRow();
    list.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&list));
    QString stock;
    QObject::connect(&list, &DataWindow::clicked, [&] { stock_tip.show(&list, stock); });
    for (const QString &text : {u"12.5"_s, u"<0>\n库存不足"_s}) {
        stock = text;
        clickCell(&list, 0, u"a"_s);
        QTest::qWait(QApplication::doubleClickInterval() + 100);
        EXPECT_TRUE(QToolTip::isVisible());
        EXPECT_TRUE(QToolTip::text().contains(text.toHtmlEscaped()));
    }
}
