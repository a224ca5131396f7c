#pragma once
#include "runtime/window.h"
#include "temp/choose.h"

class QLineEdit;

/** Takes one barcode after the other, scanned or typed. */
class w_sptm_query : public Window
{
    Q_OBJECT
public:
    w_sptm_query();

signals:
    void scanned(const FoundProduct &product); // for an unknown barcode only sptm is set

private:
    void scan();

    QLineEdit *barcode;
};
