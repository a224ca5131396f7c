#pragma once
#include <QMessageBox>
#include <functional>

struct Question {
    QString title, text;
    QMessageBox::Icon icon;
    bool yesNo, yesIsDefault;
};

void inform(const QString &title, const QString &text, QMessageBox::Icon = QMessageBox::Information);
bool ask(const QString &title, const QString &text, QMessageBox::Icon = QMessageBox::Question,
         bool yesIsDefault = false);

inline std::function<bool(const Question &)> answerMessages; // set by tests: answers in the operator's place
