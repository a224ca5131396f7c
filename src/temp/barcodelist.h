#pragma once
#include "datawindow/datawindow.h"

/** The barcodes of one product, one below the other. The last row always waits for the next; Del takes one away. */
class BarcodeList : public DataWindow
{
    Q_OBJECT
signals:
    void counted(const QString &count); // there may be more or fewer than before

public:
    explicit BarcodeList(QWidget *parent);
    void read(const Value &product);                      // its id
    void goToFreeRow();                                   // the one that waits
    void write(const QString &spmc, const QString &spbh); // in the transaction of a save, after the product itself
    QString count() const;

private:
    void keepRoom();
};
