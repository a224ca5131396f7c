#include "runtime/datebox.h"
#include "runtime/clock.h"
#include "runtime/fields.h"
#include "runtime/theme.h"
#include <QAction>
#include <QCalendarWidget>
#include <QKeyEvent>
#include <QRegularExpression>
#include <QScreen>
#include <QValidator>

using namespace Qt::StringLiterals;

std::optional<Value> typedMoment(const QString &text)
{
    static const QRegularExpression form(u"^(?=\\d{8}|\\d{4}\\D\\d{1,2}\\D)(\\d{4})\\D?(\\d{1,2})\\D?(\\d{1,2})日?"
                                         "(?:\\D+(\\d{1,2}):(\\d\\d)(?::(\\d\\d))?)?$"_s);
    const auto match = form.match(text.normalized(QString::NormalizationForm_KC).trimmed());
    const auto part = [&](int i) { return match.captured(i).toInt(); };
    const QDate day(part(1), part(2), part(3));
    const QTime time(part(4), part(5), part(6));
    // 69001231 isn't a date but a barcode, and 1026 is a slip for 2026.
    const bool isMeant = day.isValid() && day.year() >= 1900 && day.year() < 2100;
    return isMeant && time.isValid() ? std::optional(Value(day, time)) : std::nullopt;
}

DateBox::DateBox(QWidget *parent) : QLineEdit(parent)
{
    QAction *calendar = addAction(icon("day"), TrailingPosition);
    calendar->setShortcut(Qt::Key_F4);
    calendar->setShortcutContext(Qt::WidgetShortcut);
    connect(calendar, &QAction::triggered, this, &DateBox::openCalendar);
    setTextRule(*this, [this](const QString &text) {
        const bool isDate = text.isEmpty() ? !required : typedMoment(text).has_value();
        return isDate ? QValidator::Acceptable : QValidator::Intermediate;
    });
}

QDate DateBox::date()
{
    requireValidText(*this);
    return typedMoment(text()).value_or(Value()).day();
}

void DateBox::setDate(QDate day) { setText(day.toString(u"yyyy/MM/dd")); }

void DateBox::take(QDate day)
{
    setDate(day);
    setModified(true);
    rememberText(*this);
    emit textEdited(text());
}

void DateBox::keyPressEvent(QKeyEvent *event)
{
    const int days = event->key() == Qt::Key_Up ? 1 : event->key() == Qt::Key_Down ? -1 : 0;
    if (const auto typed = typedMoment(text()); typed && days)
        take(typed->day().addDays(days));
    else
        QLineEdit::keyPressEvent(event);
}

void DateBox::mouseReleaseEvent(QMouseEvent *event)
{
    QLineEdit::mouseReleaseEvent(event);
    if (hasSelectedText())
        return;
    const QString shown = text();
    qsizetype from = cursorPosition(), to = from;
    while (from > 0 && shown[from - 1].isDigit())
        --from;
    while (to < shown.size() && shown[to].isDigit())
        ++to;
    setSelection(int(from), int(to - from));
}

void DateBox::openCalendar()
{
    const auto typed = typedMoment(text());
    auto *calendar = new QCalendarWidget(this);
    calendar->setWindowFlags(Qt::Popup);
    calendar->setAttribute(Qt::WA_DeleteOnClose);
    calendar->setVerticalHeaderFormat(QCalendarWidget::NoVerticalHeader);
    calendar->setDateEditEnabled(false); // otherwise digits typed there could set a year that the field refuses
    calendar->setSelectedDate(typed ? typed->day() : today());
    const auto choose = [=, this](QDate day) {
        take(day);
        selectAll(); // so that typing replaces the date
        calendar->close();
    };
    connect(calendar, &QCalendarWidget::clicked, this, choose);
    connect(calendar, &QCalendarWidget::activated, this, choose); // by Enter
    const QRect room = screen()->availableGeometry();
    const QSize size = calendar->sizeHint();
    const QPoint below = mapToGlobal(rect().bottomLeft()), above = mapToGlobal(QPoint(0, -size.height()));
    calendar->move(std::min(below.x(), room.right() - size.width()),
                   below.y() + size.height() > room.bottom() ? above.y() : below.y());
    calendar->show();
    calendar->setFocus();
}
