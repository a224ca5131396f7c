#include "report/accountside.h"
#include "report/account.h"

using namespace Qt::StringLiterals;

template <class W> static Window *open(const QString &khmc) { return openWindowOn<W>(khmc); }

const AccountSide receivables{
    .ledger = u"receivable"_s,
    .balances = u"应收款查询"_s,
    .account = u"应收款对账"_s,
    .party = u"客户名称"_s,
    .owed = u"应收"_s,
    .offset = u"是否与应付款账目相冲抵?"_s,
    .unusedColumns = {u"jhsl"_s, u"spjj"_s, u"jhje"_s},
    .secret = {},
    .secretStatement = {},
    .exports = true,
    .openAccount = open<w_report_cred>,
};

const AccountSide payables{
    .ledger = u"payable"_s,
    .balances = u"应付款查询"_s,
    .account = u"应付款对账"_s,
    .party = u"供货商"_s,
    .owed = u"应付"_s,
    .offset = u"是否与应收款账目相冲抵?"_s,
    .unusedColumns = {u"xssl"_s, u"spsj"_s, u"xsje"_s},
    .secret = {u"spjj"_s, u"jhje"_s},
    .secretStatement = {u"spsj"_s, u"xsje"_s, u"balance"_s},
    .exports = false,
    .openAccount = open<w_report_debt>,
};
