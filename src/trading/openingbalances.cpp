#include "trading/openingbalances.h"
#include "finance/operator.h"
#include "finance/uo_comctl_datetime.h"
#include "runtime/clock.h"
#include "runtime/messages.h"
#include "runtime/sqlca.h"
#include "temp/choose.h"
#include "trading/posting.h"
#include <QBoxLayout>
#include <QLabel>

using namespace Qt::StringLiterals;

OpeningBalances::OpeningBalances(const QString &types, const QString &party)
    : CatalogueWindow(types, u"dw_opening_balances"_s,
                      u"提示：输入名称关键字按回车键查询，新名称直接填写。按 Tab 键添加一行。"_s),
      types(types),
      party(party),
      day(add<uo_comctl_datetime>("uo_1"))
{
    unsaved = u"正在编辑的单据尚未保存，是否保存?"_s;
    resize(640, 520);
    for (const QString &column : {u"bh"_s, u"types"_s})
        rows.setInitial(column, types);
    for (const QString &column : {u"ywy"_s, u"empname"_s})
        rows.setInitial(column, operator_identity.empname);
    rows.filter(u"types = "_s + quoted(types));
    rows.offeredRows(u"khmc"_s)->filter(u"flag = "_s + quoted(party));

    auto *header = new QHBoxLayout;
    auto *caption = add<QLabel>("st_2", u"期初日期(&Q)"_s);
    caption->setBuddy(day);
    header->addWidget(caption);
    header->addWidget(day);
    header->addStretch();
    static_cast<QBoxLayout *>(layout())->insertLayout(0, header);

    addButton("cb_1", "add", u"添加(&A)"_s, [this] { addBalance(); });
    addDelete("cb_2");
    addButton("cb_3", "save", u"保存(&S)"_s, [this] { saveAndClose(); });
    addClose("cb_4");
    connect(list, &DataWindow::newRowWanted, this, &OpeningBalances::addBalance);
    connect(list, &DataWindow::enterPressed, this, &OpeningBalances::enterPressed);
}

bool OpeningBalances::opening()
{
    known = partyNames();
    CatalogueWindow::opening();
    if (rows.rowCount() > 0)
        day->setDateTime(rows.moment(0, u"rq"_s));
    return true;
}

QDateTime OpeningBalances::beginning() const { return {day->date(), currentDateTime().time()}; }

void OpeningBalances::addBalance()
{
    rows.setInitial(u"rq"_s, beginning());
    addRow(u"khmc"_s);
}

void OpeningBalances::enterPressed(int row, const QString &column)
{
    if (column == u"khmc") {
        const QString name = rows.text(row, column);
        const auto khmc = chooseParty(name);
        if (!khmc)
            return;
        if (*khmc != name)
            rows.setItem(row, column, *khmc);
    }
    list->nextColumn();
}

bool OpeningBalances::save()
{
    if (!ask({}, u"是否确认保存单据?"_s, QMessageBox::Warning))
        return false;
    for (int row = 0; row < rows.rowCount(); ++row) {
        if (!rows.number(row, u"ready_money"_s)) // the operator has erased the amount
            rows.setItem(row, u"ready_money"_s, 0);
        if (rows.value(row, u"rq"_s).isNull())
            rows.setItem(row, u"rq"_s, beginning());
    }
    return CatalogueWindow::save();
}

void OpeningBalances::write()
{
    const QStringList parties = partyNames();
    for (int row = 0; row < rows.rowCount(); ++row)
        if (const QString khmc = rows.text(row, u"khmc"_s);
            rows.rowState(row) != DataStore::RowState::Unchanged && !parties.contains(khmc))
            addPartyIfNew(types, khmc, party, known);
    rows.update();
}
