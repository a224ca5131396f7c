#pragma once
#include "runtime/datebox.h"

/** The date field of all windows. It starts with today's date. */
class uo_comctl_datetime : public DateBox
{
    Q_OBJECT
public:
    explicit uo_comctl_datetime(QWidget *parent = nullptr);
    void setTimeOnly(); // the field then holds a time instead of a date
    bool isTimeOnly() const { return timeOnly; }
    void setDateTime(const QDateTime &moment);
    QSize sizeHint() const override;

    // nullopt stands for an empty field, which is allowed only after setRequired(false).
    std::optional<QDateTime> of_getvalue();                  // throws InvalidText if the field's text isn't acceptable
    bool of_setvalue(const std::optional<QDateTime> &value); // false: an empty field isn't allowed

private:
    QDateTime value; // the last value set; the text shows only its date or time
    bool timeOnly = false;
};
