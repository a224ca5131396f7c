#include "trading/cashentry.h"
#include "finance/operator.h"
#include "finance/uo_comctl_datetime.h"
#include "runtime/clock.h"
#include "runtime/fields.h"
#include "runtime/hintline.h"
#include "runtime/messages.h"
#include "runtime/namebox.h"
#include "runtime/numberbox.h"
#include "trading/documentkind.h"
#include "trading/f_fph.h"
#include "trading/print_document.h"
#include <QFormLayout>
#include <QGroupBox>

using namespace Qt::StringLiterals;

const CashSide cashIncome{u"收"_s, u"是"_s, u"客户"_s, u"客户来还欠款，收支项目请选“收回欠款”。"_s,
                          openWindow<w_finance_income>};
const CashSide cashOutlay{u"付"_s, u"否"_s, u"供货商"_s, u"还供货商的欠款，收支项目请选“支付欠款”。"_s,
                          openWindow<w_finance_outlay>};

CashEntry::CashEntry(const CashSide &side, const QString &bh)
    : CashWindow((bh.isEmpty() ? QString() : u"修改"_s) + side.verb + u"款单"_s, side.party),
      side(side),
      given(bh),
      kindBox(add<QComboBox>("types")),
      money(add<NumberBox>("ready_money"))
{
    savingFailed = QMessageBox::Information;
    connect(kindBox, &QComboBox::currentTextChanged, this, &CashEntry::explain);
    for (const DocumentKind &kind : documentKinds)
        if (kind.io_flag == side.io_flag)
            kindBox->addItem(kind.types);
    fields->addRow(u"日期(&Q)"_s, day);
    fields->addRow(u"收支项目(&T)"_s, kindBox);
    fields->addRow(u"客户名称(&K)"_s, partyBox);
    fields->addRow(u"应%1金额(&Y)"_s.arg(side.verb), value);
    fields->addRow(u"实%1金额(&R)"_s.arg(side.verb), money);
    fields->addRow(u"经办人(&J)"_s, handlerBox);

    const auto *inValue = new FieldEvents(value), *inMoney = new FieldEvents(money);
    connect(inValue, &FieldEvents::modified, this, [this](bool byEnter) {
        if (byEnter) // a field that is left by Tab or a click doesn't change the other one
            money->setValue(value->value());
    });
    connect(inMoney, &FieldEvents::modified, this, [this](bool byEnter) {
        if (byEnter && value->value().isZero())
            value->setValue(money->value());
    });
    for (const FieldEvents *field : {inValue, inMoney})
        connect(field, &FieldEvents::enterPressed, this, [this] { focusNextChild(); });
}

void CashEntry::explain()
{
    const DocumentKind &kind = *documentKind(kindBox->currentText());
    const QString account = kind.ledger == Ledger::Receivable ? u"应收款"_s : u"应付款"_s;
    const QString booked = kind.postsUnpaidRest ? u"实%1金额与应%1金额不等时，差额计入或冲减%2。\r"_s + side.debts
                           : kind.settles() ? u"实%1金额冲减%2。"_s
                                            : u"实%1金额计入%2。"_s;
    hint->say(u"提示：输入名称关键字按回车键查询，新名称直接填写。\r"_s + booked.arg(side.verb, account));
}

bool CashEntry::opening()
{
    if (given.isEmpty())
        return startDocument();
    stored = storedCashDocument(given);
    const DocumentKind *kind = stored ? documentKind(stored->types) : nullptr;
    if (!kind || kind->io_flag != side.io_flag) {
        inform({}, u"没有找到%1款单 %2！"_s.arg(side.verb, given), QMessageBox::Warning);
        return false;
    }
    CashDocument document = *stored;
    document.ywy = operator_identity.empname; // whoever changes a document becomes its handler
    fill(document);
    return true;
}

bool CashEntry::startDocument()
{
    const auto number = newDocumentNumber();
    if (!number)
        return false;
    const QString &operatorName = operator_identity.empname;
    stored.reset();
    fill({.bh = *number,
          .types = kindBox->itemText(0),
          .rq = currentDateTime(),
          .ywy = operatorName,
          .empname = operatorName});
    return true;
}

void CashEntry::fill(const CashDocument &document)
{
    CashWindow::fill(document);
    frame->setTitle(u"单据编号： "_s + document.bh);
    kindBox->setCurrentText(document.types);
    money->setValue(document.ready_money);
    partyBox->setFocus();
}

CashDocument CashEntry::document() const
{
    CashDocument document = CashWindow::document();
    document.types = kindBox->currentText();
    document.ready_money = money->value().rounded(2);
    if (document.account_rec.isZero())
        document.account_rec = document.ready_money;
    return document;
}

bool CashEntry::save()
{
    if (!stored && !day->isModified()) { // the window may have waited overnight
        shown.rq = currentDateTime();
        day->setDateTime(shown.rq);
    }
    return CashWindow::save();
}

bool CashEntry::isComplete()
{
    const QString unnamed = u"收支项目、客户名称、经办人不能空缺!"_s, unpaid = u"请填写金额!"_s;
    const std::tuple<QWidget *, QString, QString> checks[] = {{partyBox, partyBox->currentText(), unnamed},
                                                              {value, value->text(), unpaid},
                                                              {money, money->text(), unpaid},
                                                              {handlerBox, handlerBox->currentText(), unnamed}};
    for (const auto &[field, text, missing] : checks)
        if (text.isEmpty()) {
            inform(u"提示"_s, missing, QMessageBox::Critical);
            field->setFocus();
            return false;
        }
    return true;
}

bool CashEntry::afterSave()
{
    tellPosting(*stored);
    if (ask({}, u"是否打印%1款单?"_s.arg(side.verb)))
        printDocument(stored->bh);
    if (!ask({}, u"是否继续录入新单据?"_s, QMessageBox::Warning))
        return true;
    if (given.isEmpty())
        return !startDocument();
    side.enter();
    return true;
}
