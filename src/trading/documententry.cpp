#include "trading/documententry.h"
#include "runtime/hintline.h"
#include "runtime/messages.h"
#include "runtime/namebox.h"
#include "runtime/numberbox.h"
#include "runtime/sqlca.h"
#include "trading/f_fph.h"
#include <QLineEdit>

using namespace Qt::StringLiterals;

static bool isTaken(const QString &bh)
{
    return SQLCA.selectValue<int>(
        u"SELECT EXISTS (SELECT 1 FROM bill_head WHERE bh = ?) OR EXISTS (SELECT 1 FROM cash_bill WHERE bh = ?)"_s, bh,
        bh);
}

bool DocumentEntry::startDocument()
{
    const QString number = f_fph();
    if (number == u"full")
        return false;
    if (isTaken(number)) {
        inform({}, u"检测到新增单据编号已经存在！！\r请不要修改电脑日期来录入单据！"_s, QMessageBox::Warning);
        return false;
    }
    showNumber(number);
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
