#include "finance/f_income_bh.h"
#include "runtime/messages.h"
#include "runtime/sqlca.h"

using namespace Qt::StringLiterals;

static std::optional<QString> nextNumber()
{
    Transaction taking;
    const qint64 number = SQLCA.selectValue<QString>(u"SELECT spbh FROM spbh_register"_s).toLongLong() + 1;
    if (number > 9'999'999'999)
        return {};
    const QString digits = u"%1"_s.arg(number, 10, 10, QChar(u'0'));
    SQLCA.execute(u"UPDATE spbh_register SET spbh = ?"_s, digits);
    taking.commit();
    return digits;
}

QString f_income_bh()
{
    if (const auto number = nextNumber())
        return *number;
    inform(u"提示"_s, u"商品编号超出定义范围!"_s, QMessageBox::Critical);
    return u"full"_s;
}
