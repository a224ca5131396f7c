#include "runtime/messages.h"
#include <QAbstractButton>
#include <QApplication>
#include <QTest>
#include <QTimer>
#include <gmock/gmock.h>

using namespace Qt::StringLiterals;

TEST(MessagesTest, KeysAnswerAsTheDefaultSays)
{
    struct Case {
        int key;
        bool yesIsDefault, answer;
    };
    for (const auto &[key, yesIsDefault, answer] :
         {Case{Qt::Key_Return, false, false}, Case{Qt::Key_Return, true, true}, Case{Qt::Key_Y, false, true}}) {
        QTimer::singleShot(0, [key = key] {
            auto *box = qobject_cast<QMessageBox *>(QApplication::activeModalWidget());
            ASSERT_TRUE(box && QTest::qWaitForWindowActive(box));
            EXPECT_EQ(box->text(), u"<b>甲</b>\n乙\n丙");
            EXPECT_EQ(box->textFormat(), Qt::PlainText);
            QTest::keyClick(box, Qt::Key_Escape);
            EXPECT_TRUE(box->isVisible()); // Esc is no answer
            QTest::keyClick(box, Qt::Key(key), key == Qt::Key_Y ? Qt::AltModifier : Qt::NoModifier);
        });
        EXPECT_EQ(ask({}, u"<b>甲</b>\r乙\r\n丙"_s, QMessageBox::Question, yesIsDefault), answer);
    }
}
