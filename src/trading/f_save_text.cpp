#include "trading/f_save_text.h"
#include "datawindow/datastore.h"
#include "runtime/messages.h"

using namespace Qt::StringLiterals;

static bool holds(const Value &cell, const CellCheck &check)
{
    return !cell.isNull() && cell != Value(u"") && !(check.refusesZero && cell == Value(0));
}

static QString firstFault(const DataStore &list, const QString &noRows, const std::vector<CellCheck> &checks)
{
    if (list.rowCount() == 0)
        return noRows;
    for (int row = 0; row < list.rowCount(); ++row)
        for (const CellCheck &check : checks)
            if (!holds(list.value(row, check.column), check))
                return u"第%1%2"_s.arg(row + 1).arg(check.missing);
    return {};
}

bool f_save_text(const DataStore &list, const QString &noRows, const std::vector<CellCheck> &checks)
{
    const QString fault = firstFault(list, noRows, checks);
    if (!fault.isEmpty())
        inform(u"提示"_s, fault, QMessageBox::Critical);
    return fault.isEmpty();
}
