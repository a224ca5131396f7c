#include "trading/documenteditor.h"
#include "finance/uo_comctl_datetime.h"
#include "runtime/messages.h"
#include "runtime/namebox.h"
#include "runtime/numberbox.h"
#include "runtime/sqlca.h"
#include "trading/documentkind.h"
#include <QComboBox>
#include <QRegularExpression>
#include <QScopeGuard>

using namespace Qt::StringLiterals;

DocumentEditor::DocumentEditor(const GoodsKind &kind, const QString &bh) : DocumentWindow(kind, kind.words.editor)
{
    doc_number = bh;
    setWindowTitle(u"修改"_s + kind.words.title);
}

bool DocumentEditor::opening()
{
    const QString bh = doc_number;
    begin(bh);
    const auto header = SQLCA.selectOne<QDateTime, QString, Decimal, QString, QString>(
        u"SELECT rq, khmc, ready_money, ywy, demo FROM bill_head WHERE bh = ? AND types = ?"_s, bh, kind.types);
    if (!header) {
        inform({}, u"没有找到%1 %2！"_s.arg(documentKind(kind.types)->noun, bh), QMessageBox::Warning);
        return false;
    }
    const auto &[rq, khmc, paid, ywy, demo] = *header;
    day->setDateTime(rq);
    partyBox->setCurrentText(khmc);
    handlerBox->setCurrentText(ywy);
    money->setValue(kind.sign * paid);
    remark->setText(demo);
    stored = fields();
    goToParty();
    return true;
}

QStringList DocumentEditor::fields() const
{
    return {partyBox->currentText(), handlerBox->currentText(), operatorBox->currentText(), day->text(), money->text(),
            remark->text()};
}

bool DocumentEditor::isChanged() const { return DocumentWindow::isChanged() || fields() != stored; }

bool DocumentEditor::save()
{
    // The remark of a sale tells what its customer owed before. Another customer isn't to read it on his bill.
    static const QRegularExpression debt(u"(前期应收款累计金额：-?\\d+(\\.\\d+)?) ?"_s);
    const auto told = [](const QString &text) { return debt.match(text).captured(1); };
    const QString typed = remark->text();
    if (party() == stored.first() || told(typed) != told(stored.last())) // a debt that was retyped stays
        return DocumentWindow::save();
    remark->setText(QString(typed).remove(debt));
    auto notSaved = qScopeGuard([&] { remark->setText(typed); }); // the operator may go back to the first customer
    if (!DocumentWindow::save())
        return false;
    notSaved.dismiss();
    return true;
}

bool DocumentEditor::afterSave()
{
    stored = fields();
    return true;
}
