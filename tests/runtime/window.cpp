#include "runtime/fields.h"
#include "runtime/namebox.h"
#include "support/fixture.h"
#include <QComboBox>
#include <QLineEdit>
#include <QMouseEvent>
#include <QPointer>
#include <QPushButton>
#include <QTest>
#include <QVBoxLayout>

using testing::ElementsAre;

/** A window that asks before it closes and notes its steps. It refuses to open on "used", and fails on "broken". */
class w_document : public Window
{
    Q_OBJECT
public:
    QLineEdit *sle_1 = add<QLineEdit>("sle_1");
    QPushButton *cb_1 = add<QPushButton>("cb_1"), *cb_2 = add<QPushButton>("cb_2");
    QStringList steps;

    explicit w_document(const QString &parameter = {}) : parameter(parameter)
    {
        auto *column = new QVBoxLayout(this);
        for (QWidget *widget : std::initializer_list<QWidget *>{sle_1, cb_1, cb_2})
            column->addWidget(widget);
        connect(cb_1, &QPushButton::clicked, this, [this] { steps << u"cb_1"_s; });
        connect(cb_2, &QPushButton::clicked, this, [this] { steps << u"cb_2"_s; });
    }

protected:
    bool opening() override
    {
        if (parameter == u"broken")
            throw SqlError(u"no such table"_s);
        steps << u"opening "_s + parameter;
        return parameter != u"used";
    }
    bool closing() override { return ask({}, u"close?"_s); }

private:
    const QString parameter;
};

struct WindowTest : ProgramTest {
    static void letGo() { QTest::qWait(1); } // lets closed windows be deleted
};

TEST_F(WindowTest, MayCloseWhileNamesAreOffered)
{
    struct Named : Window {
        ~Named() override { isGone = true; }
        NameBox *box = add<NameBox>("ddlb_1");
        bool &isGone;
        explicit Named(bool &isGone) : isGone(isGone)
        {
            resize(300, 100);
            box->offer({u"ab"_s, u"abc"_s});
        }
    };
    bool isGone = false, isLate = false;
    auto *window = new Named(isGone);
    window->showWindow();
    EXPECT_TRUE(QTest::qWaitForWindowActive(window));
    QObject::connect(new FieldEvents(window->box), &FieldEvents::modified, [&] { isLate = isGone; });
    window->box->setFocus();
    QTest::keyClick(window->box, 'a');
    EXPECT_TRUE(QApplication::activePopupWidget());
    window->close(); // as from the taskbar
    letGo();
    EXPECT_TRUE(isGone);
    EXPECT_FALSE(isLate); // modified() must not reach a window that is being deleted
}

TEST_F(WindowTest, ThereIsOneOfEachClassAndOneMoreOnWhatItWasGiven)
{
    QPointer<w_document> first = openWindowOn<w_document>(u"1"_s), fresh = openWindow<w_document>();
    EXPECT_THAT(fresh->steps, ElementsAre(u"opening "));
    fresh->showMinimized();
    EXPECT_EQ(openWindow<w_document>(), fresh);
    EXPECT_FALSE(fresh->isMinimized());
    refused = {u"close?"_s};
    EXPECT_EQ(openWindowOn<w_document>(u"2"_s), first); // the open one refused to close
    refused.clear();
    QPointer<w_document> second = openWindowOn<w_document>(u"2"_s);
    letGo();
    EXPECT_FALSE(first);
    EXPECT_TRUE(fresh->isVisible());
    EXPECT_THAT(second->steps, ElementsAre(u"opening 2"));
}

TEST_F(WindowTest, OneThatCannotOpenIsNeverShown)
{
    EXPECT_FALSE(openWindowOn<w_document>(u"used"_s));
    EXPECT_THROW(openWindowOn<w_document>(u"broken"_s), SqlError);
    EXPECT_FALSE(openedWindow(u"w_document"_s));
    letGo();
    EXPECT_TRUE(QApplication::topLevelWidgets().isEmpty());
}

TEST_F(WindowTest, EnterLeadsToTheNextFieldAndPressesOnlyTheButtonThatHasTheFocus)
{
    w_document *window = openWindow<w_document>();
    window->activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(window));
    for (QWidget *widget : std::initializer_list<QWidget *>{window->sle_1, window->cb_2}) {
        widget->setFocus();
        QTest::keyClick(widget, Qt::Key_Return);
    }
    EXPECT_THAT(window->steps, ElementsAre(u"opening ", u"cb_2"));
    window->sle_1->setFocus();
    QTest::keyClick(window->sle_1, Qt::Key_Return);
    EXPECT_TRUE(window->cb_1->hasFocus());
}

TEST_F(WindowTest, AltAndALetterThatNothingHasTypesNothing)
{
    auto *window = openWindow<w_document>();
    QTest::keyClick(window->sle_1, Qt::Key_T, Qt::AltModifier);
    EXPECT_EQ(window->sle_1->text(), u"");
}

TEST_F(WindowTest, AltAndALetterWorkWhereverKeysArrive)
{
    auto *window = openWindow<w_document>();
    window->cb_1->setText(u"&S"_s);
    QWidget question;
    for (const bool clicks : {true, false}) {
        question.show();
        question.activateWindow();
        ASSERT_TRUE(QTest::qWaitForWindowActive(&question));
        question.close(); // nothing tells Qt that the window below has the keyboard again
        if (clicks)
            QTest::mouseClick(window->windowHandle(), Qt::LeftButton, {}, {1, 1});
        else
            QTest::keyClick(window->windowHandle(), Qt::Key_S, Qt::AltModifier);
        EXPECT_EQ(QApplication::activeWindow(), window);
    }
    EXPECT_EQ(window->steps.last(), u"cb_1");
}

TEST_F(WindowTest, BothClicksOfADoubleClickHitTheSameWindow)
{
    auto *window = openWindow<w_document>();
    const auto send = [button = window->cb_1](QEvent::Type type) {
        QMouseEvent event(type, {5, 5}, button->mapToGlobal(QPointF(5, 5)), Qt::LeftButton, Qt::LeftButton, {});
        QCoreApplication::sendEvent(button, &event);
        return button->isDown();
    };
    QWidget list(window, Qt::Popup); // lies over the button until the first click
    list.setGeometry(QRect(window->cb_1->mapToGlobal(QPoint()), window->cb_1->size()));
    list.show();
    send(QEvent::MouseButtonPress);
    window->cb_1->setDown(false);
    list.hide();
    EXPECT_FALSE(send(QEvent::MouseButtonDblClick));
    window->cb_1->setDown(true);
    QMouseEvent away(QEvent::MouseMove, {-9, 5}, {}, Qt::NoButton, Qt::LeftButton, {});
    QCoreApplication::sendEvent(window->cb_1, &away);
    EXPECT_TRUE(window->cb_1->isDown()); // the button doesn't get the rest of that click either
    EXPECT_TRUE(send(QEvent::MouseButtonRelease));
    EXPECT_TRUE(send(QEvent::MouseButtonPress));
    window->cb_1->setDown(false);
    EXPECT_TRUE(send(QEvent::MouseButtonDblClick));
}

TEST_F(WindowTest, TabGoesThroughTheControlsAsTheyAreRead)
{
    struct Form : Window {
        Form()
        {
            auto *row = new QHBoxLayout(this);
            for (const char *name : {"third", "second", "first"}) // created from last to first
                row->insertWidget(0, add<QComboBox>(name));
            for (QComboBox *box : findChildren<QComboBox *>())
                box->setEditable(true);
        }
    } form;
    ASSERT_TRUE(form.showWindow() && QTest::qWaitForWindowActive(&form));
    control<QComboBox>(&form, "first")->setFocus();
    for (const char *next : {"second", "third", "first"}) {
        QTest::keyClick(form.focusWidget(), Qt::Key_Tab);
        EXPECT_EQ(form.focusWidget()->objectName(), QLatin1String(next));
    }
}

TEST_F(WindowTest, EscapeClosesPopUpsOnlyAndNotWithoutAsking)
{
    QTest::keyClick(openWindow<w_document>(), Qt::Key_Escape);
    EXPECT_TRUE(openedWindow(u"w_document"_s));
    EXPECT_THAT(takeTexts(), ElementsAre());
    whenShown<w_document>([](w_document *popup) { QTest::keyClick(popup, Qt::Key_Escape); });
    runPopup<w_document>();
    EXPECT_THAT(takeTexts(), ElementsAre(u"close?"));
}

TEST_F(WindowTest, TheFrameClosesAfterAllOthers)
{
    QWidget frame;
    frame.show();
    openWindow<w_document>();
    refused = {u"close?"_s};
    EXPECT_FALSE(closeAllWindowsExcept(&frame));
    refused.clear();
    EXPECT_TRUE(closeAllWindowsExcept(&frame));
    EXPECT_FALSE(openedWindow(u"w_document"_s));
    EXPECT_TRUE(frame.isVisible());
}

TEST_F(WindowTest, AnUnexpectedErrorEndsTheActionAndIsTold)
{
    w_document *window = openWindow<w_document>();
    QObject::connect(window->cb_1, &QPushButton::clicked, [] {
        Transaction saving;
        SQLCA.execute(u"UPDATE emp SET empname = 'x'"_s);
        SQLCA.execute(u"DELETE FROM nowhere"_s);
    });
    QTest::mouseClick(window->cb_1, Qt::LeftButton);
    ASSERT_EQ(messages.size(), 1);
    EXPECT_EQ(messages[0].title, u"错误信息");
    EXPECT_TRUE(messages[0].text.contains(u"nowhere"_s));
    EXPECT_EQ(SQLCA.selectValue<int>(u"SELECT COUNT(*) FROM emp WHERE empname = 'x'"_s), 0);
}

#include "window.moc"
