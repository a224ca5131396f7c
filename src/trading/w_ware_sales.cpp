#include "trading/w_ware_sales.h"
#include "runtime/sqlca.h"
#include <QLineEdit>
#include <QRegularExpression>

using namespace Qt::StringLiterals;

void w_ware_sales::partyNamed()
{
    noteDatabaseState();
    const auto owed =
        SQLCA.selectValue<Decimal>(u"SELECT round(total(ready_money), 6) FROM receivables WHERE khmc = ?"_s, party());
    // Finds the debt in the remark. Eight digits right behind the known sum are a scanned barcode and no part of it.
    const QRegularExpression told(
        u"前期应收款累计金额：(%1(?=\\d{8})|-?\\d+(\\.\\d+)?)"_s.arg(QRegularExpression::escape(sum)));
    sum = owed.rounded(2).toString();
    const QString tells = party().isEmpty() ? QString() : u"前期应收款累计金额："_s + sum;

    const bool isOther = std::exchange(customer, party()) != party(), isTyped = remark->isModified();
    QString text = isTyped ? remark->text() : QString(); // a remark that wasn't typed for this sale is dropped
    if (text.contains(told))
        text.replace(told, tells);
    else if (isOther || !isTyped)
        text = (tells + u' ' + text).trimmed();
    if (text != remark->text())
        remark->setText(text);
    remark->setModified(isTyped);
}
