#include "trading/documententry.h"
#include "finance/uo_comctl_datetime.h"
#include "runtime/clock.h"
#include "runtime/hintline.h"
#include "runtime/messages.h"
#include "runtime/numberbox.h"
#include "trading/f_fph.h"
#include <QLineEdit>

using namespace Qt::StringLiterals;

DocumentEntry::DocumentEntry(const GoodsKind &kind) : DocumentWindow(kind, kind.words.entry)
{
    connect(day, &QLineEdit::textEdited, this, [this] { dayChosen = today(); });
}

bool DocumentEntry::startDocument()
{
    const auto number = newDocumentNumber();
    if (!number)
        return false;
    begin(*number);
    money->setValue(0);         // what was paid on the last document is not this one's
    remark->setModified(false); // nor was its remark typed for this one
    day->setModified(false);
    showToday();
    partyNamed();
    hint->say(kind.words.newNames);
    goToParty();
    return true;
}

void DocumentEntry::showToday()
{
    if (!day->isModified() && dayChosen != today())
        day->setDate(today());
}

bool DocumentEntry::save()
{
    showToday();  // the window may have waited overnight
    partyNamed(); // and its customer have paid at another desk
    return DocumentWindow::save();
}

bool DocumentEntry::finished() { return !ask({}, u"是否继续录入新单据?"_s, QMessageBox::Warning) || !startDocument(); }
