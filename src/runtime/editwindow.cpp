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
    } catch (const Nonsense &) { // has to be corrected only by who wants to store it
    }
    // An Enter too many throws nothing away.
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
        qWarning("%s", why.what()); // for whoever is asked to help
        refusal = {u"错误信息"_s, u"保存失败!"_s, savingFailed};
    } catch (const Refusal &why) {
        refusal = why;
    }
    inform(refusal.title, refusal.text, refusal.icon); // after the transaction: others wait for it
    return false;
}
