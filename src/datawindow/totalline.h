#pragma once
#include <QWidget>

class DataStore;
class ListView;

/** The totals of a list, each under its column, in sight wherever the list is scrolled. */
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
