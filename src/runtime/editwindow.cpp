#include "runtime/editwindow.h"
#include "runtime/fields.h"
#include "runtime/messages.h"
#include "runtime/sqlca.h"

using namespace Qt::StringLiterals;

bool EditWindow::closing()
{
    bool changed = true, typed = true;
    endComposing(*this);
    try {
        acceptText();
        changed = isChanged();
        typed = isTyped();
    } catch (const InvalidText &) { // the text must be corrected only if the operator wants to save
    }
    // If the operator has typed something, Enter means "save", so that pressing it by mistake loses nothing.
    if (!changed || !ask(unsavedTitle, unsaved, QMessageBox::Warning, typed))
        return true;
    acceptText();
    return save();
}

void EditWindow::saveAndClose()
{
    acceptText();
    if (save())
        close();
}

bool EditWindow::store(const std::function<void()> &write)
{
    Refusal refusal;
    try {
        Transaction saving;
        write();
        saving.commit();
        return true;
    } catch (const Obstacle &why) {
        refusal = {u"错误信息"_s, why.text(), savingFailed};
    } catch (const SqlError &why) {
        qWarning("%s", why.what()); // the driver's text is only logged, since it wouldn't help the operator
        refusal = {u"错误信息"_s, u"保存失败!"_s, savingFailed};
    } catch (const Refusal &why) {
        refusal = why;
    }
    inform(refusal.title, refusal.text, refusal.icon); // after the transaction, so that no other program waits
    return false;
}
