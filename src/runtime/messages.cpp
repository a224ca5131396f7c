#include "runtime/messages.h"
#include <QApplication>
#include <QPushButton>

using namespace Qt::StringLiterals;

static bool show(const Question &question)
{
    if (answerMessages)
        return answerMessages(question);
    // Names and driver errors in the text may look like markup, but aren't. A lone carriage return is a line break.
    const QString text = QString(question.text).replace("\r\n"_L1, "\n"_L1).replace(u'\r', u'\n');
    const QString title = question.title.isEmpty() ? u" "_s : question.title; // Qt would show the program's file name
    QMessageBox box(question.icon, title, text, QMessageBox::NoButton, QApplication::activeWindow());
    box.setTextFormat(Qt::PlainText);
    if (!question.yesNo) {
        box.addButton(u"确定"_s, QMessageBox::AcceptRole);
        box.exec();
        return true;
    }
    // Both buttons have YesRole, so that Esc does nothing. With NoRole, Esc would mean "no", and an operator who only
    // wants to go back would lose an unsaved document.
    QPushButton *yes = box.addButton(u"是(&Y)"_s, QMessageBox::YesRole);
    QPushButton *no = box.addButton(u"否(&N)"_s, QMessageBox::YesRole);
    box.setDefaultButton(question.yesIsDefault ? yes : no);
    box.exec();
    QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents); // hides the box before a long action begins
    return box.clickedButton() == yes;
}

void inform(const QString &title, const QString &text, QMessageBox::Icon icon)
{
    show({title, text, icon, false, false});
}

bool ask(const QString &title, const QString &text, QMessageBox::Icon icon, bool yesIsDefault)
{
    return show({title, text, icon, true, yesIsDefault});
}
