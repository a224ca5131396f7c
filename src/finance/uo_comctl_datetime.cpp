#include "finance/uo_comctl_datetime.h"
#include "runtime/clock.h"

using namespace Qt::StringLiterals;

uo_comctl_datetime::uo_comctl_datetime(QWidget *parent) : DateBox(parent)
{
    setRequired(true);
    setDateTime(currentDateTime());
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    connect(this, &QLineEdit::editingFinished, this, [this] { // however it was typed, it reads like the others
        const bool typed = isModified();
        setDate(date());
        setModified(typed);
    });
}

QSize uo_comctl_datetime::sizeHint() const
{
    return {fontMetrics().horizontalAdvance(u"2000/00/00"_s) + 46, DateBox::sizeHint().height()};
}

void uo_comctl_datetime::setDateTime(const QDateTime &moment)
{
    setDate(moment.date());
    time = moment.time();
}

std::optional<QDateTime> uo_comctl_datetime::of_getvalue()
{
    const QDate day = date();
    return day.isValid() ? std::optional(QDateTime(day, time)) : std::nullopt;
}

bool uo_comctl_datetime::of_setvalue(const std::optional<QDateTime> &value)
{
    if (!value && isRequired())
        return false;
    setDateTime(value.value_or(QDateTime()));
    return true;
}
