#include "finance/uo_comctl_datetime.h"
#include "runtime/clock.h"
#include <QKeyEvent>
#include <QLineEdit>
#include <QStyleOptionComboBox>

using namespace Qt::StringLiterals;

uo_comctl_datetime::uo_comctl_datetime(QWidget *parent) : QDateTimeEdit(currentDateTime(), parent)
{
    setDisplayFormat(u"yyyy/MM/dd"_s);
    setFocusPolicy(Qt::StrongFocus);
    setCalendarPopup(true);
    lineEdit()->installEventFilter(this);
}

std::optional<QDateTime> uo_comctl_datetime::of_getvalue() const
{
    if (!specialValueText().isEmpty() && dateTime() == minimumDateTime())
        return {};
    return dateTime();
}

bool uo_comctl_datetime::of_setvalue(const std::optional<QDateTime> &value)
{
    if (!value && specialValueText().isEmpty())
        return false;
    setDateTime(value.value_or(minimumDateTime()));
    return true;
}

void uo_comctl_datetime::keyPressEvent(QKeyEvent *event)
{
    if (event->key() == Qt::Key_F4 || (event->key() == Qt::Key_Down && event->modifiers() & Qt::AltModifier)) {
        openCalendar();
    } else if (event->text() == u"/" || event->text() == u"-" || event->text() == u".") {
        if (lineEdit()->hasSelectedText())
            return; // a full year has led on to the month by itself
        QKeyEvent separator(event->type(), Qt::Key_Slash, event->modifiers(), u"/"_s);
        QDateTimeEdit::keyPressEvent(&separator);
    } else {
        QDateTimeEdit::keyPressEvent(event);
    }
}

void uo_comctl_datetime::wheelEvent(QWheelEvent *event)
{
    if (hasFocus())
        QDateTimeEdit::wheelEvent(event);
    else
        event->ignore(); // scrolling past must not change the date
}

/** A click selects year, month or day, as Tab does: typing replaces it. Qt takes no digit where all are there. */
bool uo_comctl_datetime::eventFilter(QObject *field, QEvent *event)
{
    if (event->type() == QEvent::MouseButtonRelease && !lineEdit()->hasSelectedText())
        setSelectedSection(currentSection());
    return QDateTimeEdit::eventFilter(field, event);
}

void uo_comctl_datetime::openCalendar()
{
    QStyleOptionComboBox option;
    option.initFrom(this);
    option.editable = true;
    const QPointF arrow =
        style()->subControlRect(QStyle::CC_ComboBox, &option, QStyle::SC_ComboBoxArrow, this).center();
    QMouseEvent press(QEvent::MouseButtonPress, arrow, mapToGlobal(arrow), Qt::LeftButton, Qt::LeftButton, {});
    mousePressEvent(&press);
}
