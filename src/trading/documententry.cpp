#include "trading/documententry.h"
#include "runtime/hintline.h"
#include "runtime/messages.h"
#include "runtime/namebox.h"
#include "runtime/numberbox.h"
#include "trading/f_fph.h"
#include <QLineEdit>

using namespace Qt::StringLiterals;

bool DocumentEntry::startDocument()
{
    const auto number = newDocumentNumber();
    if (!number)
        return false;
    showNumber(*number);
    rows.reset();
    linesChanged();
    money->setValue(0); // money that moved for the last document is not this one's
    if (!party().isEmpty())
        partyNamed();
    st_2->say(kind.words.newNames);
    partyBox->setFocus();
    partyBox->lineEdit()->selectAll();
    return true;
}

bool DocumentEntry::finished() { return !ask({}, u"是否继续录入新单据?"_s, QMessageBox::Warning) || !startDocument(); }
