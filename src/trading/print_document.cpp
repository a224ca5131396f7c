#include "trading/print_document.h"
#include "datawindow/datawindow.h"

using namespace Qt::StringLiterals;

void printDocument(const QString &bh)
{
    DataWindow document;
    document.setDataObject(u"dw_print_sales"_s);
    document.store().retrieve({bh});
    document.print();
}
