#pragma once
#include "report/reportwindow.h"
#include "report/stock.h"

/** A window that shows what is in stock, and leads from there to how it came and went. */
class StockWindow : public ReportWindow
{
    Q_OBJECT
protected:
    explicit StockWindow(const QString &title);
    DataWindow *addStock(const char *name, const QString &dataobject);
    static void retrieve(DataWindow *list, const StockQuery &query = {});
};

/** The details in stock that a name finds. */
class StockOfOne : public StockWindow
{
    Q_OBJECT
protected:
    StockOfOne(const QString &title, const QString &caption, const QString &names,
               StockQuery (*queryFor)(const QString &name));
};
