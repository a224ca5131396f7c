#include "system/w_printchoose.h"
#include "support/fixture.h"
#include "support/lists.h"
#include "temp/popup_opener.h"
#include <QCheckBox>
#include <QPushButton>

struct PrintChoiceTest : ProgramTest {
    struct Opener : Window, PopupOpener {
        Opener()
        {
            setObjectName(u"w_report_in_ex"_s);
            show();
        }
        int prints = 0;
        bool printa4() override { return ++prints; }
    } opener;

    int printsAfter(const QString &name, std::vector<const char *> clicks)
    {
        opener.prints = 0;
        whenShown<w_printchoose>([&](w_printchoose *window) {
            EXPECT_TRUE(QTest::qWaitForWindowActive(window));
            for (const char *button : clicks)
                control<QAbstractButton>(window, button)->click();
            if (clicks.empty())
                pressKey(Qt::Key_Return);
        });
        runPopup<w_printchoose>(name);
        return opener.prints;
    }
};

TEST_F(PrintChoiceTest, TheOpenerPrintsWhatIsTicked)
{
    EXPECT_EQ(printsAfter(u"w_report_in_ex.dw_4"_s, {"cb_1"}), 1);
    EXPECT_EQ(printsAfter(u"w_report_in_ex"_s, {}), 1); // Enter alone
    EXPECT_EQ(printsAfter(u"w_report_in_ex"_s, {"cbx_1", "cbx_1", "cb_1"}), 1);
    EXPECT_EQ(printsAfter(u"w_report_in_ex"_s, {"cbx_1", "cb_1"}), 0);
    EXPECT_EQ(printsAfter(u"w_report_in_ex"_s, {"cb_2"}), 0);
    EXPECT_EQ(printsAfter(u"w_ware_sales"_s, {"cb_1"}), 0); // not open
}
