#include "trading/w_ware_sales.h"
#include "runtime/sqlca.h"
#include <QLineEdit>

using namespace Qt::StringLiterals;

void w_ware_sales::partyNamed()
{
    Decimal owed;
    for (const auto &[change] : SQLCA.select<Decimal>(
             u"SELECT ready_money FROM cred_debt WHERE khmc = ? AND types IN ('销售', '销售退货', '营业收入', "
             "'其他收入', '收回欠款', '预收货款', '借出款项', '期初应收款')"_s,
             party()))
        owed += change;
    sle_2->setText(u"前期应收款累计金额："_s + owed.rounded(2).toString());
}
