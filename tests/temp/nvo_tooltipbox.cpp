#include "temp/nvo_tooltipbox.h"
#include "support/fixture.h"
#include <QPushButton>
#include <QTest>
#include <QToolTip>

TEST(StockTip, StaysAfterTheClickAndShowsTheLatestStock)
{
    QPushButton line;
    line.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&line));
    QString stock;
    QObject::connect(&line, &QPushButton::clicked, [&] { stock_tip.show(&line, stock); });
    for (const QString &text : {u"12.5\r\n\r\n"_s, u"0\r\n库存不足\r\n"_s}) {
        stock = text;
        QTest::mouseClick(&line, Qt::LeftButton);
        QTest::qWait(20);
        EXPECT_TRUE(QToolTip::isVisible());
        EXPECT_TRUE(QToolTip::text().contains(text.trimmed().remove(u'\r')));
    }
    EXPECT_FALSE(QToolTip::text().contains(u"12.5"));
}
