#include "runtime/numberbox.h"
#include "support/fixture.h"
#include <QTest>

TEST(TypedNumberTest, UnderstandsWhatOperatorsType)
{
    struct {
        const char16_t *typed;
        std::optional<QString> number;
    } const cases[] = {
        {u"50", u"50"_s},
        {u" １２．５ ", u"12.5"_s},
        {u"12。5", u"12.5"_s},
        {u"1,200", u"1200"_s},
        {u"－1，234，567.80", u"-1234567.8"_s},
        {u".5", u"0.5"_s},
        {u"12,5", {}}, // a comma in place of the point
        {u"1.2.3", {}},
        {u"1e3", {}},
        {u"-", {}},
        {u"", {}},
        {u"999999999999.99", u"999999999999.99"_s},
        {u"6901234567892", {}}, // a barcode
    };
    for (const auto &[typed, number] : cases) {
        const auto read = typedNumber(QString::fromUtf16(typed));
        EXPECT_EQ(read ? std::optional(read->toString()) : std::nullopt, number)
            << QString::fromUtf16(typed).toStdString();
    }
}

TEST(NumberBoxTest, AClickLetsTypingReplaceTheNumber)
{
    QWidget window, other(&window);
    NumberBox box(&window);
    box.setValue(0);
    window.resize(200, 40);
    window.show();
    window.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&window));
    other.setFocusPolicy(Qt::StrongFocus);
    other.setFocus();
    QTest::mouseClick(&box, Qt::LeftButton);
    QTest::keyClicks(&box, u"5x 0"_s);
    EXPECT_EQ(box.value(), Decimal(50));
    QTest::mouseClick(&box, Qt::LeftButton, {}, {1, 1}); // a second click places the cursor
    QTest::keyClicks(&box, u"."_s);
    EXPECT_NE(box.text(), u".");

    // A click may move the mouse by 4 pixels. A double click selects the whole number, not only the digits on one side.
    box.setText(u"37.49"_s);
    other.setFocus();
    QWindow *desktop = window.windowHandle();
    const QPoint from(box.width() - 30, box.height() / 2), to = from + QPoint(4, 0);
    QTest::mousePress(desktop, Qt::LeftButton, {}, from);
    QTest::mouseMove(desktop, to);
    QTest::mouseRelease(desktop, Qt::LeftButton, {}, to);
    EXPECT_EQ(box.selectedText(), box.text());
    QTest::mouseClick(desktop, Qt::LeftButton, {}, from);
    EXPECT_EQ(box.selectedText(), u""); // the second click places the cursor
    QTest::mouseDClick(desktop, Qt::LeftButton, {}, from);
    EXPECT_EQ(box.selectedText(), box.text());
}

TEST(NumberBoxTest, NonsenseStaysAndIsNeverANumber)
{
    NumberBox box;
    QTest::keyClicks(&box, u"12,5"_s);
    EXPECT_THROW(box.value(), std::runtime_error);
    EXPECT_EQ(box.selectedText(), u"12,5");
    box.clear();
    EXPECT_EQ(box.value(), Decimal(0));
}
