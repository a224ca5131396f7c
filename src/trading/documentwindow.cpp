#include "trading/documentwindow.h"
#include "finance/operator.h"
#include "finance/uo_comctl_datetime.h"
#include "runtime/clock.h"
#include "runtime/fields.h"
#include "runtime/hintline.h"
#include "runtime/messages.h"
#include "runtime/namebox.h"
#include "runtime/numberbox.h"
#include "runtime/sqlca.h"
#include "system/f_numberchange.h"
#include "temp/nvo_tooltipbox.h"
#include "temp/w_sptm_query.h"
#include "trading/f_cbj_info.h"
#include "trading/posting.h"
#include "trading/print_document.h"
#include "xls/w_tipsabc.h"
#include <QComboBox>
#include <QHBoxLayout>
#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>

using namespace Qt::StringLiterals;

DocumentWindow::DocumentWindow(const GoodsKind &kind, const GoodsTexts &texts)
    : GoodsWindow(kind),
      texts(texts),
      partyBox(add<NameBox>("ddlb_1")),
      handlerBox(add<NameBox>("ddlb_2")),
      operatorBox(add<QComboBox>("ddlb_3")),
      number(add<QLabel>("st_4")),
      money(add<NumberBox>("sle_1")),
      remark(add<QLineEdit>("sle_2"))
{
    savingFailed = kind.side.savingFailed;
    partyBox->setMinimumContentsLength(11); // on a small screen the boxes of handler and operator shrink instead
    const QStringList operators = operatorNames();
    handlerBox->offer(operators);
    operatorBox->addItems(operators);
    if (!operators.contains(operator_identity.empname))
        operatorBox->addItem(operator_identity.empname);
    for (QComboBox *box : {static_cast<QComboBox *>(handlerBox), operatorBox}) {
        box->setMinimumContentsLength(3);
        box->setCurrentText(operator_identity.empname);
    }

    place(header, kind.side.partyCaption, partyBox, 1);
    place(header, u"日期(&Q)"_s, day);
    place(header, u"经办人(&J)"_s, handlerBox);
    place(header, u"操作员(&O)"_s, operatorBox);
    header->addWidget(number);
    place(footer, u"备注(&B)"_s, remark, 1);
    place(footer, u"金额合计"_s, total);
    place(footer, kind.words.money, money);

    connect(list, &DataWindow::clicked, this, &DocumentWindow::showStock);
    const auto *inParty = new FieldEvents(partyBox), *inOperator = new FieldEvents(operatorBox),
               *inMoney = new FieldEvents(money);
    connect(inParty, &FieldEvents::entered, this, [this] { hint->say(this->kind.words.newNames); });
    connect(inParty, &FieldEvents::modified, this, [this](bool byEnter) {
        known = partyNames();
        if (!byEnter) // after Enter, findParty() does this
            partyNamed();
    });
    connect(inParty, &FieldEvents::enterPressed, this, &DocumentWindow::findParty);
    connect(inParty, &FieldEvents::picked, this, &DocumentWindow::findParty);
    operatorBox->installEventFilter(this);
    connect(inOperator, &FieldEvents::enterPressed, this, &DocumentWindow::goToLines);
    connect(inMoney, &FieldEvents::entered, this, [this] {
        list->acceptText();
        money->selectAll();
        hint->say(this->texts.moneyHint);
    });
    connect(inMoney, &FieldEvents::enterPressed, saveButton, qOverload<>(&QWidget::setFocus));

    if (kind.side.hasScanButton) // behind the buttons that add and delete lines
        buttons->insertWidget(2, addButton("cb_5", "barcode", u"条形码(&T)"_s, [this] { scanProducts(); }));
}

void DocumentWindow::scanProducts()
{
    if (!requireParty(kind.side.noParty, QMessageBox::Warning))
        return;
    list->acceptText(); // not acceptRows(): that deletes the empty line that waits for a product
    auto *scanner = new w_sptm_query;
    connect(scanner, &w_sptm_query::scanned, this, &DocumentWindow::takeScannedProduct);
    scanner->showWindow(true);
    list->setFocus();
}

void DocumentWindow::showStock(int row)
{
    const QString spmc = row < 0 ? QString() : rows.text(row, u"spmc"_s);
    if (spmc.isEmpty())
        return;
    const Decimal stock = stockOf(spmc),
                  least = SQLCA.selectValue<Decimal>(u"SELECT MAX(kcslmin) FROM commod WHERE spmc = ?"_s, spmc);
    stock_tip.show(list, stock.rounded(2).toString() + (stock <= least ? u"\n库存不足"_s : QString()));
}

void DocumentWindow::findParty()
{
    const auto khmc = chooseParty(party());
    if (khmc)
        partyBox->setCurrentText(*khmc);
    partyNamed(); // even if the name is unchanged: the customer may have paid since the last document
    if (khmc)
        goToLines();
}

void DocumentWindow::goToParty()
{
    partyBox->setFocus();
    partyBox->lineEdit()->selectAll();
}

void DocumentWindow::goToLines()
{
    partyBox->lineEdit()->home(false); // a long name shows its beginning
    if (rows.rowCount() == 0)
        addLine();
    else
        list->setFocus();
}

bool DocumentWindow::requireParty(const QString &refusal, QMessageBox::Icon icon)
{
    if (party().isEmpty())
        inform({}, refusal, icon);
    return !party().isEmpty();
}

bool DocumentWindow::mayAddLine() { return requireParty(kind.words.noPartyForLine, QMessageBox::Warning); }
QString DocumentWindow::party() const { return partyBox->currentText(); }

/** Sends digits typed in the operator box to the lines: they belong to a scanned barcode, not to a name. */
bool DocumentWindow::eventFilter(QObject *, QEvent *event)
{
    const QString typed = event->type() == QEvent::KeyPress ? static_cast<QKeyEvent *>(event)->text() : QString();
    const bool isDigit = typed.size() == 1 && typed[0].isDigit();
    if (isDigit)
        keyPressEvent(static_cast<QKeyEvent *>(event));
    return isDigit;
}

bool DocumentWindow::keepsBarcode(const QLineEdit &field, const FoundProduct &scanned) const
{
    return (&field == remark && scanned.spmc.isEmpty()) || GoodsWindow::keepsBarcode(field, scanned);
}

void DocumentWindow::begin(const QString &bh)
{
    doc_number = bh;
    number->setText(u"单据编号： "_s + bh);
    partyBox->offer(partyNames(kind.side.party));
    known = partyNames();
    rows.renewOffers(); // the drop-down lists are read again: the last document may have added products
    readLines(bh);
}

GoodsDocument DocumentWindow::document() const
{
    const Decimal value = lines.total().value_or(0).rounded(2);
    Decimal paid = money->value().rounded(2);
    if (kind.isReturn())
        paid = paid.abs(); // the operator may have typed a minus; the sign is set below
    return {.bh = doc_number,
            .khmc = party(),
            .ywy = handlerBox->currentText(),
            .empname = operatorBox->currentText(),
            .demo = remark->text(),
            .rq = QDateTime(day->date(), currentDateTime().time()),
            .value = value,
            .money = kind.sign * paid,
            .unpaid = kind.sign * (value - paid),
            .money_char = f_numberchange((kind.sign * value).toString())}; // tells the operator if it is too large
}

bool DocumentWindow::save()
{
    if (!requireParty(kind.side.noParty, QMessageBox::Information) || !maySave(texts.checks))
        return false; // a date that makes no sense is refused next, by document()
    const GoodsDocument saved = document();
    if (saved.money_char.isEmpty() || !store(saved)) // money_char is empty if the amount was refused as too large
        return false;
    try {
        noteStored(doc_number);
        if (!saved.unpaid.isZero())
            inform(kind.words.noticeTitle, (kind.sign * saved.unpaid).isNegative() ? kind.words.surplus : texts.unpaid,
                   QMessageBox::Warning);
        if (ask({}, texts.print))
            choosePrint(doc_number);
        return afterSave();
    } catch (const SqlError &error) { // the document is stored, so the window closes in spite of the error
        inform(u"错误信息"_s, error.text(), QMessageBox::Critical);
        return true;
    }
}

bool DocumentWindow::store(const GoodsDocument &document)
{
    return EditWindow::store([&] {
        const BusyMessage message(u"正在保存,请稍候....."_s);
        requireAsRead(document.bh);
        addPartyIfNew(document.bh, document.khmc, kind.side.party, known);
        removeDocument(document.bh); // the stored version, which this one replaces
        try {
            storeHeader(kind, document);
        } catch (const SqlError &error) {
            throw Refusal{u"错误信息"_s, error.text(), kind.side.headerFailed};
        }
        storeLines(kind, document.bh, document.rq, rows);
        updateCatalogue(kind, document.bh, lines);
        post(kind, document);
    });
}
