#include "trading/w_ware_sales.h"
#include "runtime/sqlca.h"
#include <QLineEdit>
#include <QRegularExpression>

using namespace Qt::StringLiterals;

void w_ware_sales::partyNamed()
{
    // What the program writes into the remark; the rest is the operator's own words.
    static const QRegularExpression told(u"^$|前期应收款累计金额：-?\\d+(\\.\\d+)?"_s);
    if (const QString before = std::exchange(customer, party()); !before.isEmpty() && before != customer)
        remark->clear();
    const auto owed =
        SQLCA.selectValue<Decimal>(u"SELECT round(total(ready_money), 6) FROM receivables WHERE khmc = ?"_s, party());
    remark->setText(remark->text().replace(told, u"前期应收款累计金额："_s + owed.rounded(2).toString()));
}
