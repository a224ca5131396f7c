#include "xls/w_tipsabc.h"
#include "runtime/clock.h"
#include "support/fixture.h"
#include "xls/w_timer.h"
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QTest>
#include <QVBoxLayout>

/** Queues a click on a widget, as the platform does while the program is busy. */
static void clickLater(QWidget *widget)
{
    QWindow *window = widget->window()->windowHandle();
    const QPointF place = widget->geometry().center();
    for (auto [buttons, type] :
         {std::pair(Qt::LeftButton, QEvent::MouseButtonPress), {Qt::NoButton, QEvent::MouseButtonRelease}})
        qt_handleMouseEvent(window, place, window->mapToGlobal(place), buttons, Qt::LeftButton, type, {}, 0);
}

TEST(BusyMessage, ShowsItsTextAndForgetsWhatIsClickedMeanwhile)
{
    QWidget document;
    auto *layout = new QVBoxLayout(&document);
    auto *field = new QLineEdit(&document);
    auto *save = new QPushButton(&document);
    layout->addWidget(field);
    layout->addWidget(save);
    document.show();
    document.activateWindow();
    field->setFocus();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&document));

    int saves = 0;
    QObject::connect(save, &QPushButton::clicked, [&] {
        ++saves;
        const BusyMessage wait(u"正在保存,<请>稍候'....."_s);
        auto *window = openedWindow(u"w_tipsabc"_s);
        ASSERT_TRUE(window);
        EXPECT_EQ(control<QLabel>(window, "st_1")->text(), u"正在保存,<请>稍候'....."_s);
        EXPECT_TRUE(window->windowHandle()->isExposed());
        clickLater(save);
        QTest::keyClick(window, Qt::Key_Escape);
        EXPECT_TRUE(window->isVisible());
    });
    clickLater(save);
    QCoreApplication::processEvents();
    EXPECT_EQ(saves, 1);
    EXPECT_FALSE(openedWindow(u"w_tipsabc"_s));
    clickLater(save);
    QCoreApplication::processEvents();
    EXPECT_EQ(saves, 2);
}

TEST(w_timer, ShowsTheTime)
{
    QTime time(8, 7, 9);
    currentDateTime = [&] { return QDateTime(QDate(2024, 3, 7), time); };
    w_timer *window = openWindow<w_timer>();
    EXPECT_EQ(control<QLabel>(window, "st_1")->text(), u"08:07:09"_s);
    time = time.addSecs(1);
    EXPECT_TRUE(QTest::qWaitFor([&] { return control<QLabel>(window, "st_1")->text() == u"08:07:10"_s; }));
    window->close();
    currentDateTime = [] { return QDateTime::currentDateTime(); };
}
