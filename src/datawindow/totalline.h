#pragma once
#include <QWidget>

class DataStore;
class ListView;

/** The line below a list that shows its totals, each under its column. It stays visible while the rows scroll. */
class TotalLine : public QWidget
{
public:
    TotalLine(DataStore &store, ListView &list);

protected:
    void paintEvent(QPaintEvent *) override;

private:
    DataStore &store;
    ListView &list;
};
