#include "report/linelist.h"
#include "runtime/namebox.h"
#include "runtime/sqlca.h"
#include "temp/choose.h"
#include "xls/w_tipsabc.h"

using namespace Qt::StringLiterals;

LineList::LineList(const QString &title, const GoodsKind &kind) : ReportWindow(title)
{
    const GoodsSide &side = kind.side;
    NameBox *product = addNames("ddlb_1", u"商品名称(&N)"_s, SQLCA.selectTexts(u"SELECT DISTINCT spmc FROM commod"_s));
    NameBox *party = kind.isReturn() ? nullptr : addNames("ddlb_2", side.partyCaption, partyNames(side.party));
    addPeriod();
    addQuery("cb_4");
    DataWindow *lines = side.sells() ? addList("dw_1", u"dw_sales_lines"_s)
                                     : addList("dw_1", u"dw_stock_lines"_s, {u"spjj"_s, u"jhje"_s});
    addPrint("cb_2");
    addClose("cb_5");

    DataStore &rows = lines->store();
    if (kind.isReturn()) {
        rows.setText(side.sells() ? u"xssl_t"_s : u"jhsl_t"_s, u"退货数量"_s);
        rows.setText(side.sells() ? u"xsje_t"_s : u"jhje_t"_s, u"退货金额"_s);
    }

    setQuery([=, &rows, &kind, this] {
        const BusyMessage message(u"正在统计,请稍候....."_s);
        rows.retrieve({kind.types, periodBegin(), periodEnd(), u'%' + product->currentText() + u'%',
                       party ? party->currentText() : QString()});
    });
    (party ? party : product)->setFocus();
}
