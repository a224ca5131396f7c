#include "runtime/fields.h"
#include "runtime/namebox.h"
#include "support/fixture.h"
#include <QAbstractItemView>
#include <QClipboard>
#include <QCompleter>
#include <QLineEdit>
#include <QPushButton>
#include <QTest>
#include <QVBoxLayout>
#include <QWheelEvent>

using testing::ElementsAre;
using testing::IsEmpty;

/** A window with a field, a box and a button, and a list of what they reported. */
struct FieldsTest : testing::Test {
    QWidget window;
    QLineEdit *field = new QLineEdit;
    NameBox *box = new NameBox;
    QPushButton *button = new QPushButton(u"保存(&S)"_s);
    std::vector<std::string> reports;

    FieldsTest()
    {
        auto *column = new QVBoxLayout(&window);
        for (QWidget *widget : std::initializer_list<QWidget *>{field, box, button})
            column->addWidget(widget);
        box->offer({u"Apple Inc"_s, u"Banana"_s});
        listen(field, "field");
        listen(box, "box");
        window.show();
        window.activateWindow();
        EXPECT_TRUE(QTest::qWaitForWindowActive(&window));
        button->setFocus();
        reports.clear();
    }
    void listen(QWidget *widget, const std::string &name)
    {
        auto *events = new FieldEvents(widget);
        QObject::connect(events, &FieldEvents::entered, [=, this] { reports.push_back(name + " entered"); });
        QObject::connect(events, &FieldEvents::modified, [=, this](bool byEnter) {
            reports.push_back(name + (byEnter ? " typed, Enter" : " typed, left"));
        });
        QObject::connect(events, &FieldEvents::enterPressed, [=, this] { reports.push_back(name + " Enter"); });
        QObject::connect(events, &FieldEvents::picked,
                         [=, this](const QString &text) { reports.push_back(name + " picked " + text.toStdString()); });
    }
    std::vector<std::string> take() { return std::exchange(reports, {}); }
};

TEST_F(FieldsTest, TypedTextIsReportedOnceWhenComplete)
{
    field->setFocus();
    QTest::keyClick(field, Qt::Key_Return); // nothing typed yet
    EXPECT_THAT(take(), ElementsAre("field entered", "field Enter"));
    QTest::keyClicks(field, u"5"_s);
    QTest::keyClick(field, Qt::Key_Return);
    box->setFocus();
    EXPECT_THAT(take(), ElementsAre("field typed, Enter", "field Enter", "box entered"));
    field->setFocus();
    QTest::keyClicks(field, u"7"_s);
    QTest::keyClick(field, Qt::Key_S, Qt::AltModifier); // Alt+S leaves the field for the button, as a click does
    EXPECT_THAT(take(), ElementsAre("field entered", "field typed, left"));
    field->setFocus();
    QTest::keyClick(field, Qt::Key_Return); // the text was reported when the field was left
    button->setFocus();
    EXPECT_THAT(take(), ElementsAre("field entered", "field Enter"));
    field->setText(u"written by the program"_s);
    field->setFocus();
    button->setFocus();
    EXPECT_THAT(take(), ElementsAre("field entered"));
}

TEST_F(FieldsTest, AnotherWindowInFrontIsNoLeaving)
{
    field->setFocus();
    QTest::keyClicks(field, u"5"_s);
    take();
    QWidget other;
    other.show();
    other.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&other));
    window.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&window));
    EXPECT_THAT(take(), IsEmpty());
}

TEST_F(FieldsTest, WhatIsTypedIntoABoxStaysAsTyped)
{
    box->setFocus();
    QTest::keyClicks(box, u"App"_s);
    QTest::keyClick(box, Qt::Key_Return);
    EXPECT_EQ(box->currentText(), u"App");
    EXPECT_EQ(box->count(), 2);
    box->clearEditText();
    QTest::keyClicks(box, u"Banana"_s);
    QTest::keyClick(QApplication::activePopupWidget(), Qt::Key_Tab); // typing an entry's whole text is not picking it
    EXPECT_THAT(take(), ElementsAre("box entered", "box typed, Enter", "box Enter", "box typed, left"));
    box->setFocus();
    box->clearEditText();
    QTest::keyClicks(box, u"apple inc"_s); // another name than Apple Inc
    QTest::keyClick(QApplication::activePopupWidget(), Qt::Key_Tab);
    EXPECT_EQ(box->currentText(), u"apple inc");
    box->setFocus();
    box->showPopup();
    const QModelIndex apple = box->completer()->popup()->model()->index(0, 0);
    QTest::mouseClick(box->completer()->popup()->viewport(), Qt::LeftButton, {},
                      box->completer()->popup()->visualRect(apple).center());
    EXPECT_EQ(take().back(), "box picked Apple Inc");
    box->showPopup();
    QTest::keyClick(QApplication::activePopupWidget(), Qt::Key_Down);
    QTest::keyClick(QApplication::activePopupWidget(), Qt::Key_Return);
    EXPECT_THAT(take(), ElementsAre("box picked Banana", "box Enter"));
}

TEST_F(FieldsTest, ScrollingLeavesABoxAlone)
{
    QComboBox plain(&window);
    plain.addItems({u"收入"_s, u"支出"_s});
    plain.show();
    for (QComboBox *scrolled : {static_cast<QComboBox *>(box), &plain}) {
        scrolled->setCurrentIndex(0);
        const QPointF inside(5, 5);
        QWheelEvent wheel(inside, scrolled->mapToGlobal(inside), {}, {0, -120}, Qt::NoButton, Qt::NoModifier,
                          Qt::NoScrollPhase, false);
        QSpontaneKeyEvent::setSpontaneous(&wheel); // as from the desktop: no other event could move the focus
        qApp->notify(scrolled, &wheel);
        EXPECT_TRUE(button->hasFocus());
        EXPECT_EQ(scrolled->currentIndex(), 0);
    }
}

TEST_F(FieldsTest, TheFirstClickIntoASelectedTextKeepsItSelected)
{
    const auto click = [&](QLineEdit *clicked) {
        QTest::mouseClick(window.windowHandle(), Qt::LeftButton, {}, clicked->mapTo(&window, QPoint(9, 9)));
        return clicked->selectedText();
    };
    const auto doubleClick = [&](QLineEdit *clicked) {
        QTest::mouseDClick(window.windowHandle(), Qt::LeftButton, {}, clicked->mapTo(&window, QPoint(9, 9)));
        return clicked->selectedText();
    };
    for (QLineEdit *clicked : {field, box->lineEdit()}) {
        clicked->setText(u"Apple Inc"_s);
        clicked->setFocus();
        clicked->selectAll();
        EXPECT_EQ(click(clicked), u"Apple Inc");
        EXPECT_EQ(click(clicked), u""); // the second click places the cursor
        EXPECT_EQ(doubleClick(clicked), clicked == field ? u"Apple" : u"Apple Inc"); // a box holds one name
        window.setWindowModality(Qt::ApplicationModal);
        EXPECT_EQ(doubleClick(clicked), u"Apple"); // in an editor, that name is corrected
        window.setWindowModality(Qt::NonModal);
        clicked->setText(u"--"_s);
        button->setFocus();
        EXPECT_EQ(click(clicked), u"--"); // selected by every click
        clicked->clear();
        QTest::mousePress(window.windowHandle(), Qt::LeftButton, {}, clicked->mapTo(&window, QPoint(9, 9)));
        clicked->insert(u"你"_s); // as an input method does when a click ends the word
        QTest::mouseRelease(window.windowHandle(), Qt::LeftButton, {}, clicked->mapTo(&window, QPoint(9, 9)));
        EXPECT_EQ(clicked->selectedText(), u""); // the next word must not replace it
    }
}

TEST_F(FieldsTest, APastedNameHoldsNothingInvisible)
{
    for (QWidget *widget : std::initializer_list<QWidget *>{field, box}) {
        QApplication::clipboard()->setText(u"Apple\tInc\u200b\u2028\r\n"_s);
        widget->setFocus();
        QTest::keyClick(widget, Qt::Key_V, Qt::ControlModifier);
    }
    EXPECT_EQ(field->text(), u"AppleInc");
    EXPECT_EQ(box->currentText(), u"AppleInc");
    button->setFocus();
    EXPECT_THAT(reports, ElementsAre("field entered", "field typed, left", "box entered", "box typed, left"));
}
