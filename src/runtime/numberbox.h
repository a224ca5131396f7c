#pragma once
#include "runtime/decimal.h"
#include <QLineEdit>

/**
 * The number that an operator typed: full-width digits, "。" for the point and thousands separators are understood.
 * Nothing for what is no number, or has more than twelve digits before the point or seven behind it: a barcode was
 * scanned there.
 */
std::optional<Decimal> typedNumber(const QString &text);

/**
 * A field for a number. A click into it selects what it shows, so that typing replaces that.
 * What makes no number is shown in red, and stays until it is corrected.
 */
class NumberBox : public QLineEdit
{
    Q_OBJECT
public:
    explicit NumberBox(QWidget *parent = nullptr);
    Decimal value(); // an empty field is 0; see requireSense() for one that holds no number
    void setValue(Decimal number) { setText(number.toString()); }
    QVariant inputMethodQuery(Qt::InputMethodQuery query) const override;

protected:
    void keyPressEvent(QKeyEvent *) override;
    void focusInEvent(QFocusEvent *) override;
    void mouseReleaseEvent(QMouseEvent *) override;

private:
    bool clickedInto = false;
};
