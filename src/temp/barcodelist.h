#pragma once
#include "datawindow/datawindow.h"

/** The editable list of one product's barcodes. The last row is empty, for the next one; Del deletes a row. */
class BarcodeList : public DataWindow
{
    Q_OBJECT
signals:
    void countChanged(const QString &count); // rows may have been added or deleted; count: the new countText()

public:
    explicit BarcodeList(QWidget *parent);
    void read(const Value &product); // product: its id in commod
    void goToFreeRow();              // makes the empty last row current
    /** Stores the barcodes for the product with this name and number. To be called in the Transaction that saves the
     * product, after the product itself has been stored. */
    void write(const QString &spmc, const QString &spbh);
    QString countText() const; // such as "当前共  3  行条形码"

private:
    void keepRoom();
};
