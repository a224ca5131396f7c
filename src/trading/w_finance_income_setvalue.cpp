#include "trading/w_finance_income_setvalue.h"
#include "finance/operator.h"
#include "finance/uo_comctl_datetime.h"
#include "runtime/clock.h"
#include "runtime/hintline.h"
#include "runtime/namebox.h"
#include "runtime/numberbox.h"
#include <QFormLayout>

using namespace Qt::StringLiterals;

w_finance_income_setvalue::w_finance_income_setvalue() : CashWindow(u"期初现金"_s, u"收支科目"_s)
{
    hint->say(u"提示：填写开始使用本系统时的现金余额，以后可以随时修改。"_s);
    fields->addRow(u"日期(&Q)"_s, day);
    fields->addRow(u"名称(&K)"_s, partyBox);
    fields->addRow(u"期初金额(&Y)"_s, value);
    fields->addRow(u"经办人(&J)"_s, handlerBox);
}

bool w_finance_income_setvalue::opening()
{
    const QString bh = u"期初现金"_s, types = u"建账金额"_s, &operatorName = operator_identity.empname;
    stored = storedCashDocument(bh);
    fill(stored.value_or(CashDocument{.bh = bh,
                                      .types = types,
                                      .rq = currentDateTime(),
                                      .khmc = types,
                                      .ywy = operatorName,
                                      .empname = operatorName}));
    value->setFocus();
    return true;
}
