#pragma once
#include "runtime/window.h"

class QLineEdit;

/** Each barcode scanned or typed here becomes a new line of the opener. Stays open for the next one. */
class w_sptm_query : public Window
{
    Q_OBJECT
public:
    w_sptm_query();

protected:
    bool opening(const QString &opener) override;

private:
    void scan();

    QString caller_name;
    QLineEdit *sle_1;
};
