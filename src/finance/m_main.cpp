#include "finance/m_main.h"
#include "finance/operator.h"
#include "finance/w_about.h"
#include "finance/w_help.h"
#include "finance/w_password.h"
#include "report/balances.h"
#include "report/documentlist.h"
#include "report/linelist.h"
#include "report/stockwindow.h"
#include "report/w_account_sort.h"
#include "report/w_report_day_query.h"
#include "report/w_report_in_ex.h"
#include "report/w_stock_sales_group.h"
#include "report/w_stock_sales_query_gro.h"
#include "report/w_ware_sales_date.h"
#include "runtime/theme.h"
#include "system/w_commod.h"
#include "system/w_emp_user.h"
#include "system/w_gysml_modify.h"
#include "system/w_spmc_modify.h"
#include "system/w_system.h"
#include "trading/cashentry.h"
#include "trading/documententry.h"
#include "trading/openingbalances.h"
#include "trading/w_finance_income_setvalue.h"
#include "trading/w_ware_sales.h"
#include "trading/w_ware_stock_setvalue.h"

using namespace Qt::StringLiterals;

namespace
{
struct Entry {
    QString path; // "submenu/caption", or only the caption; "-" is a separator
    const char *icon = nullptr;
    QString str_login::*right = nullptr; // null: everybody may open it
    std::function<void()> open = nullptr;
    int tile = 0;        // its place on the navigation sheet, from 1; 0: not there
    QString button = {}; // its text on the toolbar; empty: not there
};
struct Menu {
    QString caption;
    std::vector<Entry> entries;
};

QString str_login::*const everybody = nullptr;
using R = str_login;

void leave() { closeAllWindowsExcept(nullptr); }

const std::vector<Menu> menus{
    {u"【系统设置】"_s,
     {
         {u"期初建账/期初库存"_s, "stock", &R::right_opening_balances, openWindow<w_ware_stock_setvalue>},
         {u"期初建账/期初现金"_s, "cash-in", &R::right_opening_balances, openWindow<w_finance_income_setvalue>},
         {u"期初建账/期初应收款"_s, "receivable", &R::right_opening_balances, openWindow<w_report_cred_temp>},
         {u"期初建账/期初应付款"_s, "payable", &R::right_opening_balances, openWindow<w_report_debt_temp>},
         {u"基本资料/客户资料"_s, "parties", &R::right_customers, openWindow<w_gysml_modify>},
         {u"基本资料/商品目录"_s, "product", &R::right_catalogue, openWindow<w_commod>},
         {u"基本资料/条形码"_s, "barcode", &R::right_barcodes, openWindow<w_spmc_modify>},
         {u"系统维护/初始化数据库"_s, "database", &R::right_system, openWindow<w_system>},
         {u"-"_s},
         {u"退出"_s, "exit", everybody, leave, 11, u"退出"_s},
     }},
    {u"【功能导航】"_s,
     {
         {u"进货管理/进货"_s, "purchase", &R::right_purchase, openWindow<w_ware_stock>, 1},
         {u"进货管理/退货"_s, "purchase-return", &R::right_purchase_return, openWindow<w_ware_stock_reback>},
         {u"销售管理/销售"_s, "sales", &R::right_sales, openWindow<w_ware_sales>, 2},
         {u"销售管理/退货"_s, "sales-return", &R::right_sales_return, openWindow<w_ware_sales_reback>},
         {u"现金银行/现金收入"_s, "cash-in", &R::right_cash_income, openWindow<w_finance_income>, 3},
         {u"现金银行/现金支出"_s, "cash-out", &R::right_cash_outlay, openWindow<w_finance_outlay>, 4},
         {u"单据修改"_s, "documents", &R::right_modify_documents, openWindow<w_report_in_ex>, 8},
         {u"-"_s},
         {u"进货明细表/进货明细表（供货商）"_s, "list", &R::right_purchase_detail, openWindow<w_ware_stock_query_dj>},
         {u"进货明细表/进货明细表（商品名称）"_s, "list", &R::right_purchase_detail, openWindow<w_ware_stock_query>},
         {u"进货明细表/-"_s},
         {u"进货明细表/退货明细表（供货商）"_s, "list", &R::right_return_detail, openWindow<w_ware_stock_reback_dj>},
         {u"进货明细表/退货明细表（商品名称）"_s, "list", &R::right_return_detail, openWindow<w_ware_stock_reback_h>},
         {u"销售明细表/销售明细表（客户名称）"_s, "list", &R::right_sales_detail, openWindow<w_ware_sales_query_dj>},
         {u"销售明细表/销售明细表（商品名称）"_s, "list", &R::right_sales_detail, openWindow<w_ware_sales_query>},
         {u"销售明细表/-"_s},
         {u"销售明细表/退货明细表（客户名称）"_s, "list", &R::right_return_detail, openWindow<w_ware_sales_reback_dj>},
         {u"销售明细表/退货明细表（商品名称）"_s, "list", &R::right_return_detail, openWindow<w_ware_sales_reback_h>},
     }},
    {u"【报表中心】"_s,
     {
         {u"应收款查询"_s, "receivable", &R::right_receivables, openWindow<w_report_cred_group>, 6},
         {u"应付款查询"_s, "payable", &R::right_payables, openWindow<w_report_debt_group>, 7},
         {u"-"_s},
         {u"库存一览表"_s, "stock", &R::right_stock_list, openWindow<w_stock_sales_group>, 5},
         {u"库存查询/仓库查询"_s, "stock", &R::right_stock_list, openWindow<w_stock_sales_query_mdmc>},
         {u"库存查询/商品查询"_s, "product", &R::right_stock_list, openWindow<w_stock_sales_query_spmc>},
         {u"-"_s},
         {u"销售统计分析"_s, "ranking", &R::right_sales_ranking, openWindow<w_stock_sales_query_gro>},
         {u"销售日报表"_s, "day", &R::right_daily_sales, openWindow<w_ware_sales_date>},
         {u"营业日报表"_s, "day", &R::right_daily_business, openWindow<w_report_day_query>},
         {u"经营汇总一览表"_s, "summary", &R::right_business_summary, openWindow<w_account_sort>},
     }},
    {u"【人员设置】"_s,
     {
         {u"操作员设置"_s, "operators", &R::right_operators, openWindow<w_emp_user>, 0, u"用户设置"_s},
         {u"密码设置"_s, "password", everybody, runPopup<w_password>, 0, u"设置密码"_s},
     }},
    {u"【系统帮助】"_s,
     {
         {u"操作帮助"_s, "help", everybody, openWindow<w_help>, 9},
         {u"关于.."_s, "about", everybody, runPopup<w_about>, 10},
     }},
};
} // namespace

m_main::m_main(QWidget *parent) : QMenuBar(parent)
{
    for (const auto &[caption, entries] : menus) {
        QMenu *top = addMenu(caption), *sub = nullptr;
        for (const Entry &entry : entries) {
            const QString section = entry.path.section(u'/', 0, -2), name = entry.path.section(u'/', -1);
            if (!section.isEmpty() && (!sub || sub->title() != section))
                sub = top->addMenu(section);
            QMenu *menu = section.isEmpty() ? top : sub;
            if (name == u"-") {
                menu->addSeparator();
                continue;
            }
            QAction *action = menu->addAction(icon(entry.icon), name);
            connect(action, &QAction::triggered, this, [&entry] {
                if (!entry.right || checkRight(entry.right))
                    entry.open();
            });
            if (entry.tile)
                numbered[entry.tile] = action;
            if (!entry.button.isEmpty()) {
                action->setIconText(entry.button);
                buttons << action;
            }
        }
    }
}
