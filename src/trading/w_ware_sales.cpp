#include "trading/w_ware_sales.h"
#include "runtime/sqlca.h"
#include <QLineEdit>

using namespace Qt::StringLiterals;

void w_ware_sales::partyNamed()
{
    if (!remark->text().isEmpty() && remark->text() != balance)
        return; // the operator's own words
    Decimal owed;
    for (const auto &[change] : SQLCA.select<Decimal>(u"SELECT ready_money FROM receivables WHERE khmc = ?"_s, party()))
        owed += change;
    balance = u"前期应收款累计金额："_s + owed.rounded(2).toString();
    remark->setText(balance);
}
