#include "finance/operator.h"
#include "runtime/messages.h"
#include "runtime/sqlca.h"

using namespace Qt::StringLiterals;

str_user operator_identity;
str_login operator_rights;

QStringList operatorNames() { return SQLCA.selectTexts(u"SELECT empname FROM emp ORDER BY empid"_s); }

#define RIGHT(name) &str_login::name, #name
// clang-format off
const std::array<Right, 24> rights{{
    {RIGHT(right_purchase), "cbx_9", "gb_1", u"采购进货"_s, u"您没有采购进货操作权限!"_s},
    {RIGHT(right_sales), "cbx_10", "gb_1", u"商品销售"_s, u"您没有商品销售操作权限!"_s},
    {RIGHT(right_cash_income), "cbx_11", "gb_1", u"现金收入"_s, u"您没有现金收入操作权限!"_s},
    {RIGHT(right_cash_outlay), "cbx_12", "gb_1", u"现金支出"_s, u"您没有现金支出操作权限!"_s},
    {RIGHT(right_purchase_return), "cbx_13", "gb_1", u"库存退货"_s, u"您没有库存退货操作权限!"_s},
    {RIGHT(right_sales_return), "cbx_17", "gb_1", u"顾客退货"_s, u"您没有顾客退货操作权限!"_s},
    {RIGHT(right_receivables), "cbx_26", "gb_2", u"应收款查询"_s, u"您没有应收款查询权限!"_s},
    {RIGHT(right_payables), "cbx_27", "gb_2", u"应付款查询"_s, u"您没有应付款查询权限!"_s},
    {RIGHT(right_stock_list), "cbx_28", "gb_2", u"库存一览表"_s, u"您没有库存一览表查询权限!"_s},
    {RIGHT(right_purchase_detail), "cbx_30", "gb_2", u"进货明细表"_s, u"您没有进货明细表查询权限!"_s},
    {RIGHT(right_sales_detail), "cbx_31", "gb_2", u"销售明细表"_s, u"您没有销售明细表查询权限!"_s},
    {RIGHT(right_sales_ranking), "cbx_32", "gb_2", u"销售统计分析"_s, u"您没有销售排行榜查询权限!"_s},
    {RIGHT(right_business_summary), "cbx_21", "gb_2", u"经营汇总一览表"_s, u"您没有经营汇总一览表查询权限!"_s},
    {RIGHT(right_opening_balances), "cbx_1", "gb_3", u"期初建账"_s, u"您没有期初建账操作权限!"_s},
    {RIGHT(right_catalogue), "cbx_2", "gb_3", u"商品目录"_s, u"您没有商品目录操作权限!"_s},
    {RIGHT(right_barcodes), "cbx_3", "gb_3", u"条形码"_s, u"您没有条形码操作权限!"_s},
    {RIGHT(right_system), "cbx_4", "gb_3", u"初始化和系统维护"_s, u"您没有初始化数据库权限!"_s},
    {RIGHT(right_operators), "cbx_35", "gb_3", u"操作员设置"_s, u"您没有操作员设置权限!"_s},
    {RIGHT(right_cost_price), "cbx_5", "gb_3", u"隐藏进价、成本和毛利"_s, {}},
    {RIGHT(right_return_detail), "cbx_36", "gb_2", u"退货明细表"_s, u"您没有退货明细表查询权限!"_s},
    {RIGHT(right_daily_sales), "cbx_40", "gb_2", u"销售日报表"_s, u"您没有销售日报表查询权限!"_s},
    {RIGHT(right_daily_business), "cbx_41", "gb_2", u"营业日报表"_s, u"您没有营业日报表查询权限!"_s},
    {RIGHT(right_customers), "cbx_7", "gb_3", u"客户资料"_s, u"您没有客户资料操作权限!"_s},
    {RIGHT(right_modify_documents), "cbx_24", "gb_1", u"单据修改"_s, u"您没有单据修改操作权限!"_s},
}};
// clang-format on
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

void storeRights(const QString &empname, const str_login &granted)
{
    QStringList columns, places, changes;
    std::vector<Value> values;
    for (const Right &right : rights) {
        const QString column = QLatin1String(right.column);
        columns << column;
        places << u"?"_s;
        changes << column + u" = excluded."_s + column;
        values.push_back(granted.*right.member);
    }
    values.push_back(empname);
    Statement storing(
        u"INSERT INTO emp_right (%1, empid, empname) SELECT %2, empid, empname FROM emp WHERE empname = ? "
        "ON CONFLICT (empname) DO UPDATE SET %3"_s.arg(columns.join(u','), places.join(u','), changes.join(u',')));
    if (storing.execute(values) == 0)
        throw StaleData(); // there is no such operator any more
}

void provideRightsTriggers()
{
    SQLCA.executeTemporary(u"CREATE TEMP TRIGGER emp_renamed AFTER UPDATE OF empname ON main.emp BEGIN "
                           "UPDATE emp_right SET empname = NEW.empname WHERE empname = OLD.empname; END"_s);
    SQLCA.executeTemporary(u"CREATE TEMP TRIGGER emp_deleted AFTER DELETE ON main.emp BEGIN "
                           "DELETE FROM emp_right WHERE empname = OLD.empname; END"_s);
}

bool granted(QString str_login::*right) { return operator_rights.*right == u"Y"; }

bool checkRight(QString str_login::*right, const QString &title, const QString &refusal)
{
    if (granted(right))
        return true;
    for (const Right &entry : rights)
        if (entry.member == right)
            inform(title, refusal.isEmpty() ? entry.refusal : refusal, QMessageBox::Warning);
    return false;
}
