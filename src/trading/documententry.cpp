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
    connect(day, &QLineEdit::textEdited, this, [this] { dayTypedOn = today(); });
}

bool DocumentEntry::startDocument()
{
    const auto number = newDocumentNumber();
    if (!number)
        return false;
    begin(*number);
    money->setValue(0);         // clears what was paid for the last document
    remark->setModified(false); // the text in the remark was typed for the last document
    day->setModified(false);
    showToday();
    partyNamed();
    hint->say(kind.words.newNames);
    goToParty();
    return true;
}

void DocumentEntry::showToday()
{
    if (!day->isModified() && dayTypedOn != today())
        day->setDate(today());
}

bool DocumentEntry::save()
{
    showToday();  // the window may have waited overnight
    partyNamed(); // the customer may have paid at another desk meanwhile
    return DocumentWindow::save();
}

bool DocumentEntry::afterSave() { return !ask({}, u"是否继续录入新单据?"_s, QMessageBox::Warning) || !startDocument(); }
