#pragma once
#include "runtime/value.h"
#include <QLineEdit>

/** The moment that was typed: "2024/3/7", "2024-03-07 13:05", "20240307". Nothing when there is no such day or
 * time, or not in our times. */
std::optional<Value> typedMoment(const QString &text);

/**
 * A field for a date, with a calendar that the sign in it and F4 open. A click selects year, month or day, and typing
 * replaces that; Up and Down lead to the next day and back.
 * What is no date is shown in red, and stays until it is corrected.
 */
class DateBox : public QLineEdit
{
    Q_OBJECT
public:
    explicit DateBox(QWidget *parent = nullptr);
    QDate date(); // invalid while the field is empty; see requireSense() for one that holds no date
    void setDate(QDate day);
    bool isRequired() const { return required; }
    void setRequired(bool isRequired) { required = isRequired; } // an empty field is nonsense, too

protected:
    void keyPressEvent(QKeyEvent *) override;
    void mouseReleaseEvent(QMouseEvent *) override;

private:
    void take(QDate day); // as if the operator had typed it
    void openCalendar();
    bool required = false;
};
