#include "runtime/messages.h"
#include <QApplication>
#include <QPushButton>

using namespace Qt::StringLiterals;

static bool show(const Question &question)
{
    if (answerMessages)
        return answerMessages(question);
    // Texts hold names and driver errors: never markup. A lone carriage return breaks a line.
    const QString text = QString(question.text).replace("\r\n"_L1, "\n"_L1).replace(u'\r', u'\n');
    const QString title = question.title.isEmpty() ? u" "_s : question.title; // Qt would show the program's file name
    QMessageBox box(question.icon, title, text, QMessageBox::NoButton, QApplication::activeWindow());
    box.setTextFormat(Qt::PlainText);
    if (!question.yesNo) {
        box.addButton(u"确定"_s, QMessageBox::AcceptRole);
        box.exec();
        return true;
    }
    // Qt would take Esc for a button of NoRole. Who presses it wants to go back, not to lose an unsaved document.
    QPushButton *yes = box.addButton(u"是(&Y)"_s, QMessageBox::YesRole);
    QPushButton *no = box.addButton(u"否(&N)"_s, QMessageBox::YesRole);
    box.setDefaultButton(question.yesIsDefault ? yes : no);
    box.exec();
    QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents); // it goes before a long answer begins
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
