#include "report/documentlist.h"
#include "finance/operator.h"
#include "runtime/hintline.h"
#include "runtime/messages.h"
#include "runtime/namebox.h"
#include "temp/choose.h"
#include "trading/print_document.h"
#include "xls/w_tipsabc.h"
#include <QApplication>

using namespace Qt::StringLiterals;

DocumentList::DocumentList(const QString &title, const GoodsKind &kind, const QString &deletionRefused)
    : ReportWindow(title)
{
    const GoodsSide &side = kind.side;
    NameBox *party = addNames("ddlb_1", side.partyCaption, partyNames(side.party));
    addPeriod();
    addQuery("cb_6");
    const bool buys = !side.sells(); // the amounts of purchases are costs, which not everybody may see
    documents = addList("dw_1", u"dw_goods_documents"_s,
                        buys ? QStringList{u"account_rec"_s, u"ready_money"_s} : QStringList());
    DataWindow *lines = addList("dw_2", u"dw_"_s + side.lines, side.secret);
    HintLine *hint = addHint("st_4");
    addButton("cb_3", "edit", u"修改(&M)"_s, [this] { editDocument(documents); });
    addButton("cb_4", "delete", u"删除(&D)"_s, [=, this] { deleteCurrent(deletionRefused); });
    addButton("cb_2", "print", u"打印单据(&B)"_s, [this] { printCurrent(); });
    addClose("cb_5");

    DataStore &rows = documents->store();
    rows.setText(u"khmc_t"_s, withoutAccessKey(side.partyCaption));
    rows.setText(u"ready_money_t"_s, withoutAccessKey(kind.words.money));
    setQuery([=, &rows, &kind, this] {
        const BusyMessage message(u"正在统计,请稍候....."_s);
        rows.retrieve({kind.types, periodBegin(), periodEnd(), party->currentText()});
    });
    setRefresh([this] { documents->refresh(); });
    connect(documents, &DataWindow::currentRowChanged, this,
            [=, &rows](int row) { lines->store().retrieve({rows.value(row, u"bh"_s)}); });
    const auto edit = [this](int) { editDocument(documents); };
    onRowActivated(documents, edit, Anywhere);

    const QWidget *list = documents->focusProxy();
    connect(qApp, &QApplication::focusChanged, hint, [=, &side, &kind](const QWidget *, const QWidget *now) {
        if (now == party)
            hint->say(u"  按%1查询%2单据。"_s.arg(withoutAccessKey(side.partyCaption), kind.types));
        else if (now == list)
            hint->say(u"  双击选中行可编辑修改单据。"_s);
    });
    party->setFocus();
}

void DocumentList::deleteCurrent(const QString &refusal)
{
    const auto document = currentDocument(*documents);
    if (document && checkRight(&str_login::right_modify_documents, {}) && deleteDocument(*document, refusal))
        documents->refreshWith([this] { query(); });
}

void DocumentList::printCurrent()
{
    const auto document = currentDocument(*documents);
    if (document && ask({}, u"是否打印选中单据 %1 ？"_s.arg(document->bh), QMessageBox::Warning))
        choosePrint(document->bh);
}
