#pragma once
#include "runtime/datebox.h"

/** The date picker of every window, at the present day until a window sets another one. */
class uo_comctl_datetime : public DateBox
{
    Q_OBJECT
public:
    explicit uo_comctl_datetime(QWidget *parent = nullptr);
    void setTimeOnly(); // shows and takes the time of the day in place of the day
    bool isTimeOnly() const { return timeOnly; }
    void setDateTime(const QDateTime &moment);
    QSize sizeHint() const override;

    // Only a picker that isn't required can hold no value.
    std::optional<QDateTime> of_getvalue();
    bool of_setvalue(const std::optional<QDateTime> &value); // false: this picker always holds a value

private:
    QDateTime value; // that was set; the text says a part of it
    bool timeOnly = false;
};
