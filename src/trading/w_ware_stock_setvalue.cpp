#include "trading/w_ware_stock_setvalue.h"
#include "finance/operator.h"
#include "finance/uo_comctl_datetime.h"
#include "runtime/clock.h"
#include "runtime/sqlca.h"
#include "trading/goodsdocument.h"
#include <QHBoxLayout>
#include <QLabel>

using namespace Qt::StringLiterals;

w_ware_stock_setvalue::w_ware_stock_setvalue() : GoodsWindow(openingStock)
{
    place(header, u"期初日期(&Q)"_s, day);
    header->addStretch();
    footer->addStretch();
    if (costPricesHidden())
        total->hide();
    else
        place(footer, u"金额合计"_s, total);
}

bool w_ware_stock_setvalue::opening()
{
    const QString &bh = kind.types; // the opening stock is stored under the name of its kind
    readLines(bh);
    if (rows.rowCount() > 0)
        day->setDateTime(SQLCA.selectValue<QDateTime>(u"SELECT MAX(rq) FROM ware_stock WHERE bh = ?"_s, bh));
    storedDay = day->text();
    return true;
}

bool w_ware_stock_setvalue::isChanged() const
{
    return GoodsWindow::isChanged() || (rows.rowCount() > 0 && day->text() != storedDay);
}

bool w_ware_stock_setvalue::save()
{
    if (!maySave(kind.words.entry.checks))
        return false;
    const QDateTime rq(day->date(), currentDateTime().time());
    const bool stored = store([&] {
        requireAsRead(kind.types);
        removeDocument(kind.types);
        storeLines(kind, kind.types, rq, rows);
        updateCatalogue(kind, kind.types, lines);
    });
    if (!stored)
        return false;
    noteStored(kind.types);
    storedDay = day->text();
    return true;
}
