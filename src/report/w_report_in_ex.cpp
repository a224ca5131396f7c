#include "report/w_report_in_ex.h"
#include "finance/operator.h"
#include "runtime/hintline.h"
#include "runtime/messages.h"
#include "temp/choose.h"
#include "trading/print_document.h"
#include "xls/w_tipsabc.h"
#include <QComboBox>

using namespace Qt::StringLiterals;

/** An entry of the drop-down list 显示方式: the list that it shows, and which documents appear there. */
struct w_report_in_ex::View {
    QString name;
    DataWindow *w_report_in_ex::*list;
    Value income = {};      // 1: only documents that bring money in; 0: only those that take it out; null: all
    QStringList items = {}; // the first entries of the drop-down list 项目; itemsOf() appends the others
};

const std::vector<w_report_in_ex::View> w_report_in_ex::views{
    {u"按单据日期显示"_s, &w_report_in_ex::byDate},
    {u"按客户名称显示"_s, &w_report_in_ex::byParty},
    {.name = u"按收入项目显示"_s,
     .list = &w_report_in_ex::byItem,
     .income = 1,
     .items = {u"借入款项"_s, u"收回欠款"_s, u"其他收入"_s, u"营业收入"_s, u"销售"_s, u"库存退货"_s, u"预收款项"_s}},
    {.name = u"按费用项目显示"_s,
     .list = &w_report_in_ex::byItem,
     .income = 0,
     .items = {u"营业费用"_s, u"其他费用"_s, u"支付欠款"_s, u"借出款项"_s, u"进货"_s, u"销售退货"_s, u"预付款项"_s}},
};

w_report_in_ex::w_report_in_ex() : ReportWindow(u"单据修改"_s)
{
    QStringList names;
    for (const View &view : views)
        names << view.name;
    addPeriod();
    QComboBox *view = addChoice("ddlb_1", u"显示方式(&V)"_s, names);
    auto *items = add<QComboBox>("ddlb_2");
    items->setSizeAdjustPolicy(QComboBox::AdjustToContents);
    place(fields, u"项目(&I)"_s, items);
    addQuery("cb_1");
    byDate = addList("dw_1", u"dw_report_in_ex"_s);
    byParty = addList("dw_2", u"dw_report_in_ex_khmc"_s);
    ofParty = addList("dw_3", u"dw_report_in_ex"_s);
    byItem = addList("dw_10", u"dw_report_in_ex"_s);
    hint = addHint("st_2");
    showList(byDate);
    addButton("cb_6", "edit", u"修改(&M)"_s, [this] { editDocument(listInSight()); });
    addButton("cb_3", "delete", u"删除(&D)"_s, [this] { deleteCurrent(); });
    addButton("cb_4", "print", u"打印单据(&B)"_s, [this] { printCurrent(); });
    addButton("cb_7", "search", u"查找(&F)"_s,
              [this] { locateRow(listInSight(), listInSight() == byParty ? u"khmc"_s : u"bh"_s); });
    addPrint("cb_2", u"单据一览表"_s);
    addClose("cb_5");

    setQuery([=, this] { read(views[size_t(view->currentIndex())]); });
    setRefresh([this] { listInSight()->refresh(); });
    connect(view, &QComboBox::currentIndexChanged, this, [=, this](int chosen) {
        items->clear();
        items->addItems(itemsOf(views[size_t(chosen)]));
        items->setCurrentIndex(-1);
    });
    connect(items, &QComboBox::textActivated, this, [this](const QString &item) {
        byItem->store().filter(u"lookupdisplay(types) = "_s + quoted(item));
        if (listInSight() == byItem)
            addPrintedCondition(u"项目："_s + item); // until the next query, which shows all items again
    });
    onRowActivated(byParty, [this](int row) {
        const QString khmc = byParty->store().text(row, u"khmc"_s);
        ofParty->store().retrieve({periodBegin(), periodEnd(), khmc, {}});
        updatePrintedConditions();
        addPrintedCondition(u"客户名称："_s + khmc);
        showList(ofParty);
        ofParty->setFocus();
    });
    for (DataWindow *documents : {byDate, ofParty, byItem})
        onRowActivated(
            documents, [=, this](int) { editDocument(documents); }, Anywhere);
}

/**
 * Returns the entries of 项目: the kinds of document with the view's income, by the names that byItem shows. A view of
 * all documents has none.
 */
QStringList w_report_in_ex::itemsOf(const View &view) const
{
    const Definition &d = byItem->store().definition();
    const auto &words = d.columns[size_t(d.column(u"types"_s))].edit.values;
    QStringList items = view.items;
    for (const DocumentKind &kind : documentKinds) {
        const auto word = std::ranges::find(words, kind.types, &std::pair<QString, QString>::first);
        const QString &item = word == words.end() ? kind.types : word->second;
        if (!kind.io_flag.isEmpty() && view.income == Value(int(kind.income)) && !items.contains(item))
            items << item;
    }
    return items;
}

void w_report_in_ex::read(const View &view)
{
    const BusyMessage message(u"正在统计,请稍候....."_s);
    DataWindow *list = this->*view.list;
    if (list == byItem) {
        list->store().filter({});
        list->setColumnVisible(u"income"_s, view.income == 1);
        list->setColumnVisible(u"outlay"_s, view.income == 0);
    }
    if (list == byParty)
        list->store().retrieve({periodBegin(), periodEnd()});
    else
        list->store().retrieve({periodBegin(), periodEnd(), {}, view.income});
    showList(list);
}

void w_report_in_ex::showList(DataWindow *list)
{
    showOnly({list});
    hint->say(list == byParty ? u"提示：双击客户名称显示单据明细"_s : u"提示：双击选中单据可修改编辑单据明细"_s);
}

void w_report_in_ex::deleteCurrent()
{
    DataWindow *list = listInSight();
    const auto document = currentDocument(*list);
    if (!document)
        return;
    const auto isOf = [&](QString str_login::*right) { return list == ofParty && document->kind.right == right; };
    if (!deleteDocument(*document, isOf(&str_login::right_sales_return) ? u"您没有商品退货操作权限!"_s : QString(),
                        isOf(&str_login::right_purchase) ? u"提示"_s : QString()))
        return;
    if (list == byDate) { // reads the period that the fields show at this moment, not that of the last query
        list->refreshWith([=, this] { list->store().retrieve({periodBegin(), periodEnd(), {}, {}}); });
        updatePrintedConditions();
    } else {
        list->refresh();
    }
}

void w_report_in_ex::printCurrent()
{
    const auto document = currentDocument(*listInSight());
    if (ask({}, u"是否按当前选定的单据打印?"_s, QMessageBox::Warning) && document)
        choosePrint(document->bh);
}
