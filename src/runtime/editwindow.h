#pragma once
#include "runtime/window.h"
#include <QMessageBox>
#include <functional>

/** Thrown while a window stores: nothing is stored, and the operator reads this instead of "保存失败!". */
struct Refusal {
    QString title, text;
    QMessageBox::Icon icon = QMessageBox::Warning;
};

/** A window in which something stored is made or changed. It doesn't close on unsaved work without asking, and what it
 * stores is stored whole or not at all. */
class EditWindow : public Window
{
    Q_OBJECT
protected:
    virtual bool isChanged() const = 0;           // it holds what isn't stored
    virtual bool isTyped() const { return true; } // and the operator has typed some of that
    virtual bool save() = 0;                      // whether the window is done; if not, the operator knows why
    virtual void acceptText() {}                  // what is still being typed becomes data

    bool closing() override;
    void saveAndClose(); // what the save button does

    /** Runs the statements in one transaction. False: nothing of them is stored, and the operator has been told. */
    bool store(const std::function<void()> &write);
    QMessageBox::Icon savingFailed = QMessageBox::Critical; // how bad that looks

    QString unsavedTitle, unsaved = QStringLiteral("正在编辑的单据尚未保存，是否保存?"); // the question at closing
};
