#include "trading/f_save_text.h"
#include "datawindow/datawindow.h"
#include "runtime/messages.h"

using namespace Qt::StringLiterals;

static bool holds(const Value &cell, const CellCheck &check)
{
    return !cell.isNull() && cell != Value(u"") && !(check.refusesZero && cell == Value(0));
}

static bool refuse(const QString &fault)
{
    inform(u"提示"_s, fault, QMessageBox::Critical);
    return false;
}

bool f_save_text(DataWindow &list, const QString &noRows, const std::vector<CellCheck> &checks)
{
    const DataStore &rows = list.store();
    if (rows.rowCount() == 0 && !noRows.isEmpty())
        return refuse(noRows);
    for (int row = 0; row < rows.rowCount(); ++row)
        for (const auto &check : checks)
            if (!holds(rows.value(row, check.column), check)) {
                list.setFocus();
                list.setCurrent(row, check.column);
                return refuse(u"第%1%2"_s.arg(row + 1).arg(check.missing));
            }
    return true;
}
