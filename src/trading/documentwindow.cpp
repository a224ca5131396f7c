#include "trading/documentwindow.h"
#include "finance/operator.h"
#include "finance/uo_comctl_datetime.h"
#include "runtime/clock.h"
#include "runtime/fields.h"
#include "runtime/hintline.h"
#include "runtime/messages.h"
#include "runtime/sqlca.h"
#include "runtime/theme.h"
#include "system/f_numberchange.h"
#include "temp/nvo_tooltipbox.h"
#include "temp/w_sptm_query.h"
#include "trading/f_cbj_info.h"
#include "trading/print_document.h"
#include "xls/w_tipsabc.h"
#include <QComboBox>
#include <QHBoxLayout>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QRegularExpressionValidator>

using namespace Qt::StringLiterals;

/** Puts a field into the row, behind its caption; the caption's mnemonic leads to it. */
static void place(QHBoxLayout *row, const QString &caption, QWidget *field, int stretch = 0)
{
    auto *label = new QLabel(caption);
    label->setBuddy(field);
    row->addWidget(label);
    row->addWidget(field, stretch);
}

static void offer(QComboBox *box, const QStringList &names, int width)
{
    box->setEditable(true);
    box->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon); // measuring all names takes long
    box->setMinimumContentsLength(width);
    box->addItems(names);
    box->setCurrentIndex(-1);
}

DocumentWindow::DocumentWindow(const GoodsKind &kind, const GoodsTexts &texts)
    : GoodsWindow(kind),
      texts(texts),
      ddlb_1(add<QComboBox>("ddlb_1")),
      ddlb_2(add<QComboBox>("ddlb_2")),
      ddlb_3(add<QComboBox>("ddlb_3")),
      st_4(add<QLabel>("st_4")),
      st_10(add<QLabel>("st_10")),
      sle_1(add<QLineEdit>("sle_1")),
      sle_2(add<QLineEdit>("sle_2"))
{
    const QStringList operators = operatorNames();
    offer(ddlb_1, SQLCA.selectTexts(u"SELECT khmc FROM clientml WHERE flag = ? ORDER BY khmc"_s, kind.side.party), 8);
    for (QComboBox *box : {ddlb_2, ddlb_3}) {
        offer(box, operators, 7);
        box->setCurrentText(operator_identity.empname);
    }

    QFont large = font();
    large.setPointSizeF(large.pointSizeF() * 1.5);
    large.setBold(true);
    st_10->setFont(large);
    st_10->setMinimumWidth(QFontMetrics(large).horizontalAdvance(u"1,000,000.00"_s));

    place(header, kind.side.partyCaption, ddlb_1, 1);
    place(header, u"日期(&Q)"_s, uo_1);
    place(header, u"经办人(&J)"_s, ddlb_2);
    place(header, u"操作员(&O)"_s, ddlb_3);
    header->addWidget(st_4);
    place(footer, u"备注(&B)"_s, sle_2, 1);
    place(footer, u"金额合计"_s, st_10);
    place(footer, kind.words.money, sle_1);

    connect(dw_1, &DataWindow::clicked, this, &DocumentWindow::showStock);
    auto *partyBox = new FieldEvents(ddlb_1), *moneyBox = new FieldEvents(sle_1);
    for (QComboBox *box : {ddlb_2, ddlb_3})
        new FieldEvents(box);
    connect(partyBox, &FieldEvents::entered, this, [this] { st_2->say(this->kind.words.newNames); });
    connect(partyBox, &FieldEvents::modified, this, &DocumentWindow::partyNamed);
    connect(partyBox, &FieldEvents::enterPressed, this, &DocumentWindow::findParty);
    connect(partyBox, &FieldEvents::picked, this, [this] {
        partyNamed();
        goToLines();
    });
    sle_1->setValidator(new QRegularExpressionValidator(QRegularExpression(u"-?\\d*\\.?\\d*"_s), sle_1));
    connect(moneyBox, &FieldEvents::entered, this, [this] {
        dw_1->acceptText();
        sle_1->setText(u"0"_s);
        sle_1->selectAll();
        st_2->say(this->texts.moneyHint);
    });
    connect(moneyBox, &FieldEvents::enterPressed, cb_3, qOverload<>(&QWidget::setFocus));

    if (kind.side.scans) {
        auto *cb_5 = add<QPushButton>("cb_5", icon("barcode"), u"条形码(&T)"_s);
        buttons->insertWidget(2, cb_5);
        connect(cb_5, &QPushButton::clicked, this, [this] {
            if (!partyGiven(this->kind.side.noParty, QMessageBox::Warning))
                return;
            auto *scanner = new w_sptm_query;
            connect(scanner, &w_sptm_query::scanned, this, &DocumentWindow::takeScannedProduct);
            scanner->openWith({}, true);
            dw_1->setFocus();
        });
    }
}

void DocumentWindow::showStock(int row)
{
    const QString spmc = row < 0 ? QString() : rows.text(row, u"spmc"_s);
    if (spmc.isEmpty())
        return;
    const Decimal stock = stockOf(spmc),
                  least = SQLCA.selectValue<Decimal>(u"SELECT MAX(kcslmin) FROM commod WHERE spmc = ?"_s, spmc);
    stock_tip.show(dw_1, stock.rounded(2).toString() + (stock <= least ? u"\n库存不足"_s : QString()));
}

void DocumentWindow::findParty()
{
    if (isPartOfParty(party())) {
        const auto khmc = chooseParty(party());
        if (!khmc)
            return; // the name may need another try
        ddlb_1->setCurrentText(*khmc);
        partyNamed();
    }
    goToLines();
}

void DocumentWindow::goToLines()
{
    ddlb_1->lineEdit()->home(false); // a long name shows its beginning
    if (rows.rowCount() == 0)
        addLine();
    else
        dw_1->setFocus();
}

bool DocumentWindow::partyGiven(const QString &refusal, QMessageBox::Icon icon)
{
    if (party().isEmpty())
        inform({}, refusal, icon);
    return !party().isEmpty();
}

bool DocumentWindow::mayAddLine() { return partyGiven(kind.words.noPartyForLine, QMessageBox::Warning); }
QString DocumentWindow::party() const { return ddlb_1->currentText(); }

void DocumentWindow::linesChanged()
{
    const auto total = lines.total();
    st_10->setText(total ? total->toString(2) : QString());
}

void DocumentWindow::showNumber(const QString &bh)
{
    doc_number = bh;
    st_4->setText(u"单据编号： "_s + bh);
}

GoodsDocument DocumentWindow::document() const
{
    const Decimal money = decimalOf(sle_1->text()).rounded(2);
    return {.bh = doc_number,
            .khmc = party(),
            .ywy = ddlb_2->currentText(),
            .empname = ddlb_3->currentText(),
            .demo = sle_2->text(),
            .rq = QDateTime(uo_1->date(), currentDateTime().time()),
            .goods = lines.total(),
            .money = kind.isReturn() ? money.abs() : money}; // a return's sign is the program's business
}

bool DocumentWindow::save()
{
    if (!partyGiven(kind.side.noParty, QMessageBox::Information) || !maySave(texts.checks))
        return false;
    const GoodsDocument saved = document();
    if (!store(saved))
        return false;
    if (!saved.open().isZero())
        inform(kind.words.noticeTitle, saved.open().isNegative() ? kind.words.surplus : texts.unpaid,
               QMessageBox::Warning);
    if (ask({}, texts.print))
        choosePrint(doc_number);
    return finished();
}

bool DocumentWindow::store(const GoodsDocument &document)
{
    const QString capitals = f_numberchange((kind.sign * document.goods.value_or(0)).toString());
    const bool stored = EditWindow::store(
        [&] {
            const Wait wait(u"正在保存,请稍候....."_s);
            removeStored();
            try {
                storeHeader(kind, document, capitals);
            } catch (const SqlError &error) {
                throw Refusal{u"错误信息"_s, error.text(), kind.side.headerFailed};
            }
            storeLines(kind, document.bh, document.rq, rows);
            keepCatalogue(kind, document.bh);
            post(kind, document);
        },
        kind.side.savingFailed);
    if (stored)
        rows.resetUpdate();
    return stored;
}
