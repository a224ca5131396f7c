#include "finance/uo_comctl_datetime.h"
#include "runtime/clock.h"
#include "runtime/fields.h"

using namespace Qt::StringLiterals;

uo_comctl_datetime::uo_comctl_datetime(QWidget *parent) : DateBox(parent)
{
    setRequired(true);
    setDateTime(currentDateTime());
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    connect(this, &QLineEdit::editingFinished, this, [this] { // 2024-3-7 becomes 2024/03/07
        const bool typed = isModified();
        setDateTime(of_getvalue().value_or(QDateTime()));
        setModified(typed);
    });
}

QSize uo_comctl_datetime::sizeHint() const
{
    return {fontMetrics().horizontalAdvance(u"2000/00/00"_s) + 46, DateBox::sizeHint().height()};
}

void uo_comctl_datetime::setTimeOnly()
{
    timeOnly = true;
    actions().first()->setVisible(false); // the calendar
    setTextRule(*this, [](const QString &text) {
        return QTime::fromString(text, u"h:m:s").isValid() ? QValidator::Acceptable : QValidator::Intermediate;
    });
    setDateTime(value);
}

void uo_comctl_datetime::setDateTime(const QDateTime &moment)
{
    value = moment;
    if (timeOnly)
        setText(moment.time().toString(u"hh:mm:ss"));
    else
        setDate(moment.date());
}

std::optional<QDateTime> uo_comctl_datetime::of_getvalue()
{
    if (timeOnly) {
        requireValidText(*this);
        return QDateTime(value.date(), QTime::fromString(text(), u"h:m:s"));
    }
    const QDate day = date();
    return day.isValid() ? std::optional(QDateTime(day, value.time())) : std::nullopt;
}

bool uo_comctl_datetime::of_setvalue(const std::optional<QDateTime> &value)
{
    if (!value && isRequired())
        return false;
    setDateTime(value.value_or(QDateTime()));
    return true;
}
