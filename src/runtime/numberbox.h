#pragma once
#include "runtime/decimal.h"
#include <QLineEdit>

/**
 * Reads a typed number; full-width digits, "。" for the point and thousands separators are understood.
 * Returns nullopt if the text is no number, or if the number has more than twelve digits before the point or more than
 * seven after it: such a text contains a scanned barcode.
 */
std::optional<Decimal> typedNumber(const QString &text);

/**
 * A field for a number. The click that moves the focus to it selects its text, so that typing replaces the number.
 * A text that is no number is shown in red and stays until it is corrected.
 */
class NumberBox : public QLineEdit
{
    Q_OBJECT
public:
    explicit NumberBox(QWidget *parent = nullptr);
    Decimal value(); // 0 if the field is empty; throws InvalidText if its text is no number
    void setValue(Decimal number) { setText(number.toString()); }
    QVariant inputMethodQuery(Qt::InputMethodQuery query) const override;

protected:
    void keyPressEvent(QKeyEvent *) override;
    void focusInEvent(QFocusEvent *) override;
    void mouseReleaseEvent(QMouseEvent *) override;

private:
    bool clickedInto = false;
};
