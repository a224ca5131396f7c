#include "trading/documentkind.h"
#include "finance/operator.h"
#include "runtime/sqlca.h"
#include "trading/cashentry.h"
#include "trading/documenteditor.h"

using namespace Qt::StringLiterals;

template <class W> static Window *edit(const QString &bh) { return openWindowOn<W>(bh); }

using R = str_login;
constexpr Ledger receivable = Ledger::Receivable, payable = Ledger::Payable;
constexpr bool income = true, outlay = false;
constexpr auto information = QMessageBox::Information;

// clang-format off
const std::vector<DocumentKind> documentKinds{
//   types            io_flag  ledger      income  noun         right                      edit, postsUnpaidRest, notice
    {u"销售"_s,       u"销"_s, receivable, income, u"销售单"_s, &R::right_sales,           edit<w_ware_sales_modify>},
    {u"销售退货"_s,   u"销"_s, receivable, outlay, u"退货单"_s, &R::right_sales_return,    edit<w_ware_sales_reback_modify>},
    {u"进货"_s,       u"购"_s, payable,    outlay, u"进货单"_s, &R::right_purchase,        edit<w_ware_stock_modify>},
    {u"库存退货"_s,   u"购"_s, payable,    income, u"退货单"_s, &R::right_purchase_return, edit<w_ware_stock_reback_modify>},
    {u"营业收入"_s,   u"是"_s, receivable, income, u"单据"_s,   &R::right_cash_income,     edit<w_finance_income>, true},
    {u"其他收入"_s,   u"是"_s, receivable, income, u"单据"_s,   &R::right_cash_income,     edit<w_finance_income>, true},
    {u"收回欠款"_s,   u"是"_s, receivable, income, u"单据"_s,   &R::right_cash_income,     edit<w_finance_income>},
    {u"预收货款"_s,   u"是"_s, receivable, income, u"单据"_s,   &R::right_cash_income,     edit<w_finance_income>},
    {u"借入款项"_s,   u"是"_s, payable,    income, u"单据"_s,   &R::right_cash_income,     edit<w_finance_income>},
    {u"营业费用"_s,   u"否"_s, payable,    outlay, u"单据"_s,   &R::right_cash_outlay,     edit<w_finance_outlay>, true, information},
    {u"其他费用"_s,   u"否"_s, payable,    outlay, u"单据"_s,   &R::right_cash_outlay,     edit<w_finance_outlay>, true, information},
    {u"支付欠款"_s,   u"否"_s, payable,    outlay, u"单据"_s,   &R::right_cash_outlay,     edit<w_finance_outlay>},
    {u"预付货款"_s,   u"否"_s, payable,    outlay, u"单据"_s,   &R::right_cash_outlay,     edit<w_finance_outlay>, false, information},
    {u"借出款项"_s,   u"否"_s, receivable, outlay, u"单据"_s,   &R::right_cash_outlay,     edit<w_finance_outlay>},
    {u"期初应收款"_s, {},      receivable, income, {},          &R::right_opening_balances, nullptr},
    {u"期初应付款"_s, {},      payable,    outlay, {},          &R::right_opening_balances, nullptr},
};
// clang-format on

const DocumentKind *documentKind(const QString &types)
{
    const auto found = std::ranges::find(documentKinds, types, &DocumentKind::types);
    return found == documentKinds.end() ? nullptr : &*found;
}

void provideDocumentKinds()
{
    QStringList rows;
    for (const DocumentKind &kind : documentKinds)
        rows << u"('%1', '%2', '%3', %4, %5)"_s
                    .arg(kind.types, kind.io_flag, kind.ledger == receivable ? u"receivable"_s : u"payable"_s)
                    .arg(kind.income)
                    .arg(kind.isReturn() ? -1 : 1);
    SQLCA.executeTemporary(u"CREATE TEMP TABLE document_kinds (types VARCHAR(20) PRIMARY KEY, io_flag VARCHAR(2), "
                           "ledger VARCHAR(10), income INTEGER, sign INTEGER)"_s);
    SQLCA.executeTemporary(u"INSERT INTO document_kinds VALUES "_s + rows.join(u", "_s));
    for (const QString &ledger : {u"receivable"_s, u"payable"_s})
        SQLCA.executeTemporary(u"CREATE TEMP VIEW %1s AS SELECT * FROM cred_debt "
                               "WHERE types IN (SELECT types FROM document_kinds WHERE ledger = '%1')"_s.arg(ledger));
    for (const QString &lines : {u"ware_sales"_s, u"ware_stock"_s})
        SQLCA.executeTemporary(
            u"CREATE TEMP VIEW dated_%1 AS SELECT *, iif(types = '期初库存', '', date(rq)) AS day FROM %1"_s.arg(
                lines));
}
