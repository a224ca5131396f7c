#include "trading/print_document.h"
#include "datawindow/datastore.h"
#include "datawindow/printing.h"

using namespace Qt::StringLiterals;

void printDocument(const QString &bh)
{
    DataStore document(u"dw_print_sales"_s);
    document.retrieve({bh});
    printOnDefaultPrinter(document);
}
