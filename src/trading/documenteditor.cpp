#include "trading/documenteditor.h"
#include "finance/uo_comctl_datetime.h"
#include "runtime/sqlca.h"
#include <QComboBox>
#include <QLineEdit>

using namespace Qt::StringLiterals;

/** Notes in the database which documents are open in an editor. */
static void noteEditing(const QString &statement, const QString &bh)
{
    Transaction noting;
    SQLCA.execute(statement, bh);
    noting.commit();
}

DocumentEditor::DocumentEditor(const GoodsKind &kind) : DocumentWindow(kind, kind.words.editor)
{
    setWindowTitle(u"修改"_s + kind.words.title);
}

bool DocumentEditor::opening(const QString &bh)
{
    noteEditing(u"INSERT OR IGNORE INTO bill_edit (bh) VALUES (?)"_s, bh);
    showNumber(bh);
    if (const auto header = SQLCA.selectOne<QDateTime, QString, Decimal, QString, QString>(
            u"SELECT rq, khmc, ready_money, ywy, demo FROM bill_head WHERE bh = ?"_s, bh)) {
        const auto &[rq, khmc, money, ywy, demo] = *header;
        uo_1->setDateTime(rq);
        ddlb_1->setCurrentText(khmc);
        ddlb_2->setCurrentText(ywy);
        sle_1->setText((kind.sign * money).toString());
        sle_2->setText(demo);
    }
    rows.retrieve({bh});
    linesChanged();
    stored = fields();
    ddlb_1->setFocus();
    return true;
}

QStringList DocumentEditor::fields() const
{
    return {ddlb_1->currentText(), ddlb_2->currentText(), ddlb_3->currentText(),
            uo_1->text(),          sle_1->text(),         sle_2->text()};
}

bool DocumentEditor::isChanged() const { return DocumentWindow::isChanged() || fields() != stored; }

bool DocumentEditor::finished()
{
    stored = fields();
    return true;
}

bool DocumentEditor::closing()
{
    if (!DocumentWindow::closing())
        return false;
    noteEditing(u"DELETE FROM bill_edit WHERE bh = ?"_s, doc_number);
    return true;
}
