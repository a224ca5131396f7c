#pragma once
#include <QMessageBox>
#include <functional>

/** A message to the operator: a question from ask(), or a notice from inform(), for which yesNo is false. */
struct Question {
    QString title, text;
    QMessageBox::Icon icon;
    bool yesNo, yesIsDefault;
};

void inform(const QString &title, const QString &text, QMessageBox::Icon = QMessageBox::Information);
bool ask(const QString &title, const QString &text, QMessageBox::Icon = QMessageBox::Question,
         bool yesIsDefault = false);

inline std::function<bool(const Question &)> answerMessages; // set by tests: answers in the operator's place
