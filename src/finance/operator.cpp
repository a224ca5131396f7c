#include "finance/operator.h"
#include "runtime/messages.h"
#include "runtime/sqlca.h"

using namespace Qt::StringLiterals;

str_user operator_identity;
str_login operator_rights;

QStringList operatorNames() { return SQLCA.selectTexts(u"SELECT empname FROM emp ORDER BY empid"_s); }

#define RIGHT(name) &str_login::name, #name
const std::array<Right, 24> rights{{
    {RIGHT(right_purchase), "cbx_9", u"您没有采购进货操作权限!"_s},
    {RIGHT(right_sales), "cbx_10", u"您没有商品销售操作权限!"_s},
    {RIGHT(right_cash_income), "cbx_11", u"您没有现金收入操作权限!"_s},
    {RIGHT(right_cash_outlay), "cbx_12", u"您没有现金支出操作权限!"_s},
    {RIGHT(right_purchase_return), "cbx_13", u"您没有库存退货操作权限!"_s},
    {RIGHT(right_sales_return), "cbx_17", u"您没有顾客退货操作权限!"_s},
    {RIGHT(right_receivables), "cbx_26", u"您没有应收款查询权限!"_s},
    {RIGHT(right_payables), "cbx_27", u"您没有应付款查询权限!"_s},
    {RIGHT(right_stock_list), "cbx_28", u"您没有库存一览表查询权限!"_s},
    {RIGHT(right_purchase_detail), "cbx_30", u"您没有进货明细表查询权限!"_s},
    {RIGHT(right_sales_detail), "cbx_31", u"您没有销售明细表查询权限!"_s},
    {RIGHT(right_sales_ranking), "cbx_32", u"您没有销售排行榜查询权限!"_s},
    {RIGHT(right_business_summary), "cbx_21", u"您没有经营汇总一览表查询权限!"_s},
    {RIGHT(right_opening_balances), "cbx_1", u"您没有期初建账操作权限!"_s},
    {RIGHT(right_catalogue), "cbx_2", u"您没有商品目录操作权限!"_s},
    {RIGHT(right_barcodes), "cbx_3", u"您没有条形码操作权限!"_s},
    {RIGHT(right_system), "cbx_4", u"您没有初始化数据库权限!"_s},
    {RIGHT(right_operators), "cbx_35", u"您没有操作员设置权限!"_s},
    {RIGHT(right_cost_price), "cbx_5", {}},
    {RIGHT(right_return_detail), "cbx_36", u"您没有退货明细表查询权限!"_s},
    {RIGHT(right_daily_sales), "cbx_40", u"您没有销售日报表查询权限!"_s},
    {RIGHT(right_daily_business), "cbx_41", u"您没有营业日报表查询权限!"_s},
    {RIGHT(right_customers), "cbx_7", u"您没有客户资料操作权限!"_s},
    {RIGHT(right_modify_documents), "cbx_24", u"您没有单据修改操作权限!"_s},
}};
#undef RIGHT

str_login rightsOf(const QString &empname)
{
    QStringList columns;
    for (const Right &right : rights)
        columns << QLatin1String(right.column);
    Statement reading(u"SELECT %1 FROM emp_right WHERE empname = ?"_s.arg(columns.join(u',')));
    reading.expect(std::vector(rights.size(), ColumnType::Text));
    reading.execute({empname});
    str_login stored;
    if (reading.fetch())
        for (int i = 0; const Right &right : rights)
            stored.*right.member = reading.value(i++).text();
    return stored;
}

bool granted(QString str_login::*right) { return operator_rights.*right == u"Y"; }

bool grantedOrTold(QString str_login::*right, const QString &title, const QString &refusal)
{
    if (granted(right))
        return true;
    for (const Right &entry : rights)
        if (entry.member == right)
            inform(title, refusal.isEmpty() ? entry.refusal : refusal, QMessageBox::Warning);
    return false;
}
