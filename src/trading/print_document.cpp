#include "trading/print_document.h"
#include "datawindow/datastore.h"
#include "datawindow/printing.h"
#include "finance/operator.h"
#include "finance/settings.h"
#include "runtime/sqlca.h"
#include "system/w_printchoose.h"

using namespace Qt::StringLiterals;

void printDocument(const QString &bh)
{
    const bool goods = SQLCA.selectValue<int>(u"SELECT EXISTS (SELECT 1 FROM bill_head WHERE bh = ?)"_s, bh);
    DataStore document(goods ? u"dw_print_sales"_s : u"dw_print_cash"_s);
    std::vector<Value> arguments{bh, settings::shopName(), settings::shopPhone()};
    if (goods)
        arguments.push_back(costPricesHidden() ? u"Y" : u"N");
    document.retrieve(arguments);
    printOnDefaultPrinter(document,
                          {document.shownText(0, *document.definition().item(u"report_title"_s)) + u' ' + bh});
}

void choosePrint(const QString &bh)
{
    auto *choice = new w_printchoose;
    QObject::connect(choice, &w_printchoose::printa4, choice, [bh] { printDocument(bh); });
    choice->showWindow(true);
}
