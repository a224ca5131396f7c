#include "runtime/namebox.h"
#include "support/fixture.h"
#include "support/lists.h"
#include <QCompleter>
#include <QHBoxLayout>
#include <QLineEdit>
#include <QShortcut>

struct NameBoxTest : testing::Test {
    NameBox box;

    NameBoxTest()
    {
        box.offer({u"张三"_s, u"重庆商行"_s, u"北京超市"_s, u"Abc"_s, u"北京天宇公司"_s, u"安徽"_s});
        box.show();
        box.activateWindow();
        (void)QTest::qWaitForWindowActive(&box);
        box.setFocus();
    }
    QStringList offered() const
    {
        QStringList names;
        const QAbstractItemView *list = box.completer()->popup();
        for (int row = 0; list->isVisible() && row < list->model()->rowCount(); ++row)
            names << list->model()->index(row, 0).data().toString();
        return names;
    }
    static void pressInList(Qt::Key key) { QTest::keyClick(QApplication::activePopupWidget(), key); }
};

TEST_F(NameBoxTest, ListsNamesByTheirPinyin)
{
    EXPECT_EQ(box.currentText(), u"");
    pressKey(Qt::Key_Down);
    EXPECT_EQ(offered().join(u' '), u"安徽 北京超市 北京天宇公司 重庆商行 张三 Abc");
}

TEST_F(NameBoxTest, FindsWhileTypingByPartOfTheName)
{
    typeText(u"北"_s);
    EXPECT_EQ(offered(), QStringList({u"北京超市"_s, u"北京天宇公司"_s}));
    typeText(u"京天"_s);
    EXPECT_EQ(offered(), QStringList(u"北京天宇公司"_s));
    EXPECT_EQ(box.currentText(), u"北京天");
    pressInList(Qt::Key_Down);
    pressInList(Qt::Key_Return);
    EXPECT_EQ(box.currentText(), u"北京天宇公司");
    EXPECT_EQ(offered(), QStringList());
}

TEST_F(NameBoxTest, TheListIsAsWideAsItsNames)
{
    const QString name = u"希腊风味酸奶草莓味低脂无蔗糖205g*12盒"_s; // there is one of each flavour
    box.offer({name, u"希腊风味酸奶原味低脂无蔗糖205g*12盒"_s, u"李"_s});
    const QWidget *list = box.completer()->popup()->viewport();
    const int needed = box.fontMetrics().horizontalAdvance(name);
    const auto isInFull = [=] { return list->width() > needed; };
    pressKey(Qt::Key_Down); // lists all names
    EXPECT_TRUE(isInFull());
    typeText(u"李"_s);
    EXPECT_TRUE(QTest::qWaitFor([=] { return !isInFull(); }));
    box.lineEdit()->selectAll();
    typeText(u"205"_s);
    EXPECT_TRUE(QTest::qWaitFor(isInFull));
}

TEST_F(NameBoxTest, WordAfterWordIsComposedWhileNamesAreOffered)
{
    composeText(u"bei"_s, u"北"_s);
    EXPECT_EQ(offered(), QStringList({u"北京超市"_s, u"北京天宇公司"_s}));
    composeText(u"jing"_s, u"京"_s);
    composeText(u"tian"_s, u"天"_s);
    EXPECT_EQ(box.currentText(), u"北京天");
    EXPECT_EQ(offered(), QStringList(u"北京天宇公司"_s));
}

TEST_F(NameBoxTest, AClickedNameTakesThePlaceOfTheWordThatIsBeingComposed)
{
    QString picked;
    QObject::connect(&box, &QComboBox::textActivated, [&](const QString &name) { picked = name; });
    composeText(u"bei"_s, u"北"_s);
    QObject::connect(box.completer(), qOverload<const QString &>(&QCompleter::highlighted), [] {
        QInputMethodEvent letters; // a click makes an input method enter what it is composing
        letters.setCommitString(u"jing"_s);
        QCoreApplication::sendEvent(QGuiApplication::focusObject(), &letters);
    });
    QTest::mouseClick(QApplication::activePopupWidget()->windowHandle(), Qt::LeftButton, {}, {10, 10});
    EXPECT_EQ(picked, u"北京超市");
    EXPECT_EQ(box.currentText(), picked);
}

TEST_F(NameBoxTest, TypingGoesOnWhileTheWholeListIsOpen)
{
    box.showPopup();
    QTest::keyClicks(QApplication::activePopupWidget(), u"b"_s);
    EXPECT_EQ(box.currentText(), u"b");
    EXPECT_EQ(offered(), QStringList(u"Abc"_s));
}

TEST_F(NameBoxTest, TheLetterOfAnotherFieldEndsTyping)
{
    QStringList offeredThere{u"not reached"_s};
    new QShortcut(Qt::ALT | Qt::Key_R, &box, [&] { offeredThere = offered(); });
    typeText(u"北"_s);
    QTest::keyClick(QApplication::activePopupWidget(), Qt::Key_R, Qt::AltModifier);
    EXPECT_EQ(offeredThere, QStringList()); // an open list would take the keys from the other field
}

TEST_F(NameBoxTest, AClickBesideTheListGoesToWhatIsThere)
{
    QWidget form;
    auto *row = new QHBoxLayout(&form);
    auto *quantity = new QLineEdit;
    row->addWidget(&box);
    row->addWidget(quantity);
    form.show();
    form.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&form));
    box.setFocus();
    typeText(u"安徽"_s);
    QWidget *list = QApplication::activePopupWidget();
    const QPoint place = list->mapFromGlobal(quantity->mapToGlobal(quantity->rect().center()));
    QTest::mouseClick(list->windowHandle(), Qt::LeftButton, {}, place);
    typeText(u"3"_s);
    EXPECT_EQ(box.currentText() + u' ' + quantity->text(), u"安徽 3");
    box.setParent(nullptr);
}

TEST_F(NameBoxTest, NewNamesAreOfferedAndWhatIsTypedStays)
{
    typeText(u"新"_s);
    box.offer({u"新客户"_s, u"安徽"_s});
    EXPECT_EQ(box.currentText(), u"新");
    box.showPopup();
    EXPECT_EQ(offered(), QStringList({u"安徽"_s, u"新客户"_s}));
}
