#pragma once
#include "runtime/value.h"
#include <QLineEdit>

/** Reads a typed date with or without a time: "2024/3/7", "2024-03-07 13:05", "20240307". Returns nullopt if there is
 * no such day or time, or if the year isn't between 1900 and 2099. */
std::optional<Value> typedMoment(const QString &text);

/**
 * A field for a date. F4 and the icon in the field open a calendar. A click selects the year, month or day, so that
 * typing replaces it. Up and Down change the date by a day.
 * A text that is no date is shown in red. The operator may leave the field all the same; date() refuses the text.
 */
class DateBox : public QLineEdit
{
    Q_OBJECT
public:
    explicit DateBox(QWidget *parent = nullptr);
    QDate date(); // invalid if the field is empty; throws InvalidText if its text is no date
    void setDate(QDate day);
    bool isRequired() const { return required; }
    void setRequired(bool isRequired) { required = isRequired; } // whether an empty field is refused

protected:
    void keyPressEvent(QKeyEvent *) override;
    void mouseReleaseEvent(QMouseEvent *) override;

private:
    void take(QDate day); // sets the date as if the operator had typed it
    void openCalendar();
    bool required = false;
};
