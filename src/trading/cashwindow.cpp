#include "trading/cashwindow.h"
#include "finance/operator.h"
#include "finance/uo_comctl_datetime.h"
#include "runtime/fields.h"
#include "runtime/hintline.h"
#include "runtime/messages.h"
#include "runtime/namebox.h"
#include "runtime/numberbox.h"
#include "runtime/sqlca.h"
#include "system/f_numberchange.h"
#include "temp/choose.h"
#include "trading/posting.h"
#include <QFormLayout>
#include <QGroupBox>
#include <QLineEdit>

using namespace Qt::StringLiterals;

CashWindow::CashWindow(const QString &title, const QString &party)
    : frame(add<QGroupBox>("gb_1")),
      fields(new QFormLayout(frame)),
      day(add<uo_comctl_datetime>("rq")),
      partyBox(add<NameBox>("khmc")),
      handlerBox(add<NameBox>("ywy")),
      value(add<NumberBox>("account_rec")),
      hint(add<HintLine>("st_1", QString())),
      party(party)
{
    setWindowTitle(title);
    handlerBox->offer(operatorNames());

    buttons = new QHBoxLayout;
    buttons->addStretch();
    addButton("cb_1", "save", u"保存(&S)"_s, [this] { saveAndClose(); });
    addClose("cb_2");
    auto *layout = new QVBoxLayout(this);
    layout->addWidget(frame);
    layout->addWidget(hint);
    layout->addLayout(buttons);

    const auto *inParty = new FieldEvents(partyBox);
    connect(inParty, &FieldEvents::modified, this, [this] { known = partyNames(); });
    connect(inParty, &FieldEvents::enterPressed, this, &CashWindow::findParty);
    connect(inParty, &FieldEvents::picked, this, &CashWindow::findParty);
}

void CashWindow::findParty()
{
    const auto khmc = chooseParty(partyBox->currentText());
    if (!khmc)
        return;
    partyBox->setCurrentText(*khmc);
    value->setFocus();  // not focusNextChild(): a name that is chosen with the arrow keys leads here twice
    value->selectAll(); // Qt does this only in the active window, which may still be the pick list
}

void CashWindow::fill(const CashDocument &document)
{
    shown = document;
    known = partyNames();
    partyBox->offer(known);
    partyBox->setCurrentText(document.khmc);
    value->setValue(document.account_rec);
    handlerBox->setCurrentText(document.ywy);
    day->setDateTime(document.rq);
}

CashDocument CashWindow::document() const
{
    CashDocument document = shown;
    document.rq.setDate(day->date());
    document.khmc = partyBox->currentText();
    document.account_rec = document.ready_money = value->value().rounded(2);
    document.ywy = handlerBox->currentText();
    return document;
}

bool CashWindow::save()
{
    if (!ask({}, u"是否确认保存单据?"_s, QMessageBox::Warning) || !isComplete())
        return false;
    const CashDocument typed = document();
    const QString money_char = f_numberchange(typed.ready_money.toString());
    if (money_char.isEmpty())
        return false; // the amount is too large, as f_numberchange() has told the operator
    const auto write = [&] {
        if (storedCashDocument(typed.bh) != stored)
            throw StaleData();
        addPartyIfNew(typed.bh, typed.khmc, party, known);
        storeCashDocument(typed, money_char);
        book(typed);
    };
    if (!store(write))
        return false;
    stored = shown = typed;
    return afterSave();
}
