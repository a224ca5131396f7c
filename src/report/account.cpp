#include "report/account.h"
#include "finance/operator.h"
#include "finance/settings.h"
#include "runtime/hintline.h"
#include "runtime/messages.h"
#include "runtime/namebox.h"
#include "temp/choose.h"

using namespace Qt::StringLiterals;

Account::Account(const AccountSide &side, const QString &khmc) : ReportWindow(side.account)
{
    addText("st_3", {side.party + u"："_s + khmc});
    addPeriod();
    NameBox *empname = addNames("ddlb_1", u"操作员(&O)"_s, operatorNames());
    addQuery("cb_3");
    documents = addList("dw_1", u"dw_account"_s);
    DataWindow *lines = addList("dw_2", u"dw_account_lines"_s, side.secret);
    DataWindow *statement = addList("dw_3", u"dw_statement"_s, side.secretStatement);
    for (const QString &column : side.unusedColumns)
        lines->setColumnVisible(column, false);
    HintLine *hint = addHint("st_4");
    const auto showDocuments = [=, this] {
        showOnly({documents, lines});
        hint->say(u"提示：双击单据编号修改单据明细。生成对账单报表前请先选择查询日期范围。"_s);
    };
    addButton("cb_1", "documents", u"对账单(&D)"_s, [=, &side, this] {
        resetUnchangedDates();
        const QString shop = settings::shopName(), phone = settings::shopPhone();
        statement->setColumnVisible(u"shop"_s, !(shop + phone).isEmpty()); // no empty row at the top of a workbook
        statement->store().retrieve(
            {side.ledger, khmc, periodBegin(), periodEnd(), empname->currentText(), shop, phone});
        showOnly({statement});
        statement->setFocus();
        hint->say(u"提示：点击‘查询’按钮返回上一页面。"_s);
    });
    addButton("cb_6", "edit", u"修改(&M)"_s, [this] { editCurrent(); });
    addButton("cb_4", "search", u"查找(&F)"_s, [=, this] {
        showDocuments();
        locateRow(documents, u"bh"_s);
    });
    side.exports ? addExport("cb_2") : addPrint("cb_2");
    addClose("cb_5");

    connect(documents, &DataWindow::currentRowChanged, this,
            [=, this](int row) { lines->store().retrieve({documents->store().text(row, u"bh"_s)}); });
    connect(documents, &DataWindow::clicked, this, [hint] { hint->say(u"提示：双击单据编号修改编辑单据内容。"_s); });
    onRowActivated(
        documents, [this](int) { editCurrent(); }, Anywhere);
    setQuery([=, &side, this] {
        documents->store().retrieve({side.ledger, khmc, periodBegin(), periodEnd(), empname->currentText()});
        showDocuments();
    });
    queryEverything();
    setRefresh([=, this] {
        documents->refresh();
        if (!statement->isHidden())
            statement->refresh();
    });
}

void Account::editCurrent()
{
    const auto document = documents->isHidden() ? std::nullopt : currentDocument(*documents);
    if (!document)
        return;
    if (document->kind.io_flag.isEmpty())
        inform(u"提示"_s, u"修改%1请选择菜单 ‘系统设置’ — ‘期初建账’ —‘%1’"_s.arg(document->kind.types));
    else
        editDocument(documents, OpenedFrom::Statement);
}
