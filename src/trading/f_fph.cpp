#include "trading/f_fph.h"
#include "runtime/clock.h"
#include "runtime/messages.h"
#include "runtime/sqlca.h"

using namespace Qt::StringLiterals;

static std::optional<QString> nextNumber(const QString &day)
{
    Transaction taking;
    const auto last = SQLCA.selectOne<QString, QString>(u"SELECT last_no, last_day FROM fph_register"_s);
    if (!last)
        throw SqlError(u"fph_register does not hold exactly one row"_s);
    const auto &[lastNumber, lastDay] = *last;
    const int number = lastDay == day ? lastNumber.toInt() + 1 : 1;
    if (number > 9999)
        return {};
    const QString digits = u"%1"_s.arg(number, 4, 10, QChar(u'0'));
    SQLCA.execute(u"UPDATE fph_register SET last_no = ?, last_day = ?"_s, digits, day);
    taking.commit();
    return day + u'-' + digits;
}

QString f_fph()
{
    if (const auto number = nextNumber(today().toString(u"yyyyMMdd")))
        return *number;
    inform(u"提示"_s, u"当日开票单号超出设定范围!"_s, QMessageBox::Critical);
    return u"full"_s;
}

std::optional<QString> newDocumentNumber()
{
    const QString bh = f_fph();
    if (bh == u"full")
        return {};
    if (SQLCA.selectValue<int>(
            u"SELECT EXISTS (SELECT 1 FROM bill_head WHERE bh = ?) OR EXISTS (SELECT 1 FROM cash_bill WHERE bh = ?)"_s,
            bh, bh)) {
        inform({}, u"检测到新增单据编号已经存在！！\r请不要修改电脑日期来录入单据！"_s, QMessageBox::Warning);
        return {};
    }
    return bh;
}
