#include "finance/uo_comctl_datetime.h"
#include "finance/f_get_token.h"
#include "finance/f_getdate.h"
#include "finance/f_setdate.h"
#include "runtime/clock.h"
#include "support/fixture.h"
#include <QTableView>
#include <QTest>

TEST(DatePicker, TakesTypedDates)
{
    uo_comctl_datetime picker;
    EXPECT_EQ(f_getdate(&picker), today().toString(u"yyyy/MM/dd"));
    picker.show();
    picker.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&picker));
    for (auto [typed, date] : {std::pair("20230307", u"2023/03/07"_s),
                               {"2023/3/7", u"2023/03/07"_s},
                               {"2023-1-15", u"2023/01/15"_s},
                               {"2023.11.30", u"2023/11/30"_s}}) {
        picker.selectAll();
        QTest::keyClicks(&picker, QLatin1String(typed));
        QTest::keyClick(&picker, Qt::Key_Return);
        EXPECT_EQ(picker.text(), date) << typed;
        EXPECT_TRUE(picker.isModified());
    }
    picker.setDate(QDate(2024, 1, 31));
    QTest::mouseClick(&picker, Qt::LeftButton, {},
                      {picker.fontMetrics().horizontalAdvance(u"2024/01/31"_s), picker.height() / 2});
    QTest::keyClicks(&picker, u"15"_s);
    EXPECT_EQ(f_getdate(&picker), u"2024/01/15"_s);
    QTest::keyClick(&picker, Qt::Key_F4);
    ASSERT_TRUE(QApplication::activePopupWidget());
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Right);
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
    EXPECT_EQ(f_getdate(&picker), u"2024/01/16"_s);
    QTest::keyClick(&picker, Qt::Key_F4);
    auto *days = QApplication::activePopupWidget()->findChild<QTableView *>();
    const QModelIndex next = days->currentIndex().siblingAtColumn(days->currentIndex().column() + 1);
    QTest::mouseClick(days->viewport(), Qt::LeftButton, {}, days->visualRect(next).center());
    EXPECT_EQ(f_getdate(&picker), u"2024/01/17"_s);
    EXPECT_FALSE(QApplication::activePopupWidget());
}

TEST(DatePicker, KeepsADayThatDoesNotExistUntilItIsCorrected)
{
    uo_comctl_datetime picker;
    for (const char *typed : {"2024/2/30", "2024/13/1", "202437", "24/3/7", "1024/3/7", "69001231", ""}) {
        picker.setText(QLatin1String(typed));
        EXPECT_THROW(picker.date(), std::runtime_error) << typed;
    }
    picker.setText(u"2024/2/29"_s);
    EXPECT_EQ(picker.date(), QDate(2024, 2, 29));
}

TEST(DatePicker, IsReadAndSetAsText)
{
    uo_comctl_datetime picker;
    struct {
        QString text, value;
    } const cases[] = {
        {u" 2024/2/9 13:05:06 "_s, u"2024/02/09 13:05:06"_s},
        {u"2024-02-09 8:07"_s, u"2024/02/09 08:07:00"_s},
        {u"2024/2/9  13:05:06"_s, u"2024/02/09 00:00:00"_s}, // after two blanks the time isn't found
        {u"20240209"_s, u"2024/02/09 00:00:00"_s},
        {u"13:05:06"_s, u"1900/01/01 13:05:06"_s},
        {u"2023/2/29"_s, u"1900/01/01 00:00:00"_s},
        {u""_s, u"1900/01/01 00:00:00"_s},
    };
    for (const auto &[text, value] : cases) {
        EXPECT_TRUE(f_setdate(&picker, text));
        EXPECT_EQ(picker.of_getvalue()->toString(u"yyyy/MM/dd hh:mm:ss"), value) << text.toStdString();
        EXPECT_EQ(f_getdate(&picker), value.left(10));
    }
    EXPECT_FALSE(f_setdate(&picker, QString()));
    EXPECT_EQ(f_getdate(nullptr), u""_s);

    uo_comctl_datetime clock;
    clock.setTimeOnly();
    f_setdate(&clock, u"8:07:09"_s);
    EXPECT_EQ(f_getdate(&clock), u"08:07:09"_s);

    uo_comctl_datetime optional;
    optional.setRequired(false);
    EXPECT_TRUE(f_setdate(&optional, QString()));
    EXPECT_EQ(f_getdate(&optional), u"[NONE]"_s);
    EXPECT_TRUE(f_setdate(&optional, u"2024/2/9"_s));
    EXPECT_EQ(f_getdate(&optional), u"2024/02/09"_s);
}

TEST(f_get_token, CutsAtTheSeparator)
{
    struct {
        QString source, token, rest;
    } const cases[] = {
        {u"a b c"_s, u"a"_s, u"b c"_s}, {u"x"_s, u"x"_s, u""_s}, {u" x"_s, u""_s, u"x"_s}, {u""_s, u""_s, u""_s}};
    for (auto [source, token, rest] : cases) {
        EXPECT_EQ(f_get_token(source, u" "_s), token);
        EXPECT_EQ(source, rest);
    }
}
