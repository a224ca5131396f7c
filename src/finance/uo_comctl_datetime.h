#pragma once
#include <QDateTimeEdit>
#include <optional>

/**
 * The date picker of every window, at the present moment until a window sets another one.
 * Typing "2024/3/7", "2024-3-7" or "20240307" enters a date; F4 opens the calendar.
 */
class uo_comctl_datetime : public QDateTimeEdit
{
    Q_OBJECT
public:
    explicit uo_comctl_datetime(QWidget *parent = nullptr);

    // Only a picker with a specialValueText() can hold no value; it shows that text then.
    std::optional<QDateTime> of_getvalue() const;
    bool of_setvalue(const std::optional<QDateTime> &value); // false: this picker always holds a value

protected:
    void keyPressEvent(QKeyEvent *) override;
    void wheelEvent(QWheelEvent *) override;
    bool eventFilter(QObject *, QEvent *) override;

private:
    void openCalendar();
};
