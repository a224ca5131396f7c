#include "trading/w_ware_stock_setvalue.h"
#include "finance/uo_comctl_datetime.h"
#include "runtime/clock.h"
#include "runtime/sqlca.h"
#include "trading/goodsdocument.h"
#include <QHBoxLayout>
#include <QLabel>

using namespace Qt::StringLiterals;

w_ware_stock_setvalue::w_ware_stock_setvalue() : GoodsWindow(openingStock)
{
    header->addWidget(new QLabel(u"期初日期"_s));
    header->addWidget(uo_1);
    header->addStretch();
}

bool w_ware_stock_setvalue::opening(const QString &)
{
    const QString &bh = kind.types; // the opening stock has no number of its own
    if (rows.retrieve({bh}) > 0)
        uo_1->setDateTime(SQLCA.selectValue<QDateTime>(u"SELECT MAX(rq) FROM ware_stock WHERE bh = ?"_s, bh));
    storedDay = uo_1->date();
    return true;
}

bool w_ware_stock_setvalue::isChanged() const
{
    return GoodsWindow::isChanged() || (rows.rowCount() > 0 && uo_1->date() != storedDay);
}

bool w_ware_stock_setvalue::save()
{
    if (!maySave(kind.words.entry.checks))
        return false;
    const bool stored = store([this] {
        removeDocument(kind.types);
        storeLines(kind, kind.types, QDateTime(uo_1->date(), currentDateTime().time()), rows);
        keepCatalogue(kind, kind.types);
    });
    if (!stored)
        return false;
    rows.resetUpdate();
    storedDay = uo_1->date();
    return true;
}
