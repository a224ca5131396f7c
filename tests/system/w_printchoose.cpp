#include "system/w_printchoose.h"
#include "support/fixture.h"
#include "support/lists.h"
#include <QCheckBox>

struct PrintChoiceTest : ProgramTest {
    int printsAfter(std::vector<const char *> clicks)
    {
        int prints = 0;
        whenShown<w_printchoose>([&](w_printchoose *window) {
            QObject::connect(window, &w_printchoose::printa4, [&] { ++prints; });
            EXPECT_TRUE(QTest::qWaitForWindowActive(window));
            for (const char *button : clicks)
                control<QAbstractButton>(window, button)->click();
            if (clicks.empty())
                pressKey(Qt::Key_Return);
        });
        runPopup<w_printchoose>();
        return prints;
    }
};

TEST_F(PrintChoiceTest, WhatIsTickedIsPrinted)
{
    EXPECT_EQ(printsAfter({"cb_1"}), 1);
    EXPECT_EQ(printsAfter({}), 1); // Enter alone
    EXPECT_EQ(printsAfter({"cbx_1", "cbx_1", "cb_1"}), 1);
    EXPECT_EQ(printsAfter({"cbx_1", "cb_1"}), 0);
    EXPECT_EQ(printsAfter({"cb_2"}), 0);
}
