#pragma once
#include "runtime/window.h"
#include <QMessageBox>
#include <functional>

/** Thrown inside EditWindow::store() to cancel it. The operator reads this text instead of "保存失败!". */
struct Refusal {
    QString title, text;
    QMessageBox::Icon icon = QMessageBox::Warning;
};

/** A window in which the operator creates or changes stored data, such as a document. If there are unsaved changes when
 * it closes, it asks whether to save them. */
class EditWindow : public Window
{
    Q_OBJECT
protected:
    virtual bool isChanged() const = 0;           // true if the window holds unsaved data
    virtual bool isTyped() const { return true; } // true if the operator has typed some of the unsaved data
    virtual bool save() = 0;                      // stores the data or tells why not; true if the window may close
    virtual void acceptText() {}                  // takes over text that is still being typed; may throw InvalidText

    bool closing() override;
    void saveAndClose();

    /** Runs write() in one transaction. Returns false if nothing was stored; the operator has read why. */
    bool store(const std::function<void()> &write);
    QMessageBox::Icon savingFailed = QMessageBox::Critical; // icon of store()'s message; a Refusal has its own

    QString unsavedTitle, unsaved = QStringLiteral("正在编辑的单据尚未保存，是否保存?"); // asked by closing()
};
