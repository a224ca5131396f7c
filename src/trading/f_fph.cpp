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
