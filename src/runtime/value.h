#pragma once
#include "runtime/decimal.h"
#include <QDateTime>
#include <variant>

/** The value of a cell, an expression or a statement's argument: null, text, number or moment (date and time). */
class Value
{
public:
    Value() = default;
    Value(const QString &text)
    {
        if (!text.isNull())
            content = text;
    }
    Value(const char16_t *text) : content(QString::fromUtf16(text)) {}
    Value(Decimal number) : content(number) {}
    Value(std::optional<Decimal> number)
    {
        if (number)
            content = *number;
    }
    Value(int number) : content(Decimal(number)) {}
    Value(QDate day, QTime time = QTime(0, 0))
    {
        if (day.isValid())
            content = Moment{day, time};
    }
    Value(const QDateTime &moment) : Value(moment.date(), moment.time()) {}

    bool isNull() const { return std::holds_alternative<std::monostate>(content); }
    bool isText() const { return std::holds_alternative<QString>(content); }
    bool isNumber() const { return std::holds_alternative<Decimal>(content); }
    bool isMoment() const { return std::holds_alternative<Moment>(content); }

    // Each returns a null or invalid result if the value is of another kind.
    QString text() const & { return isText() ? std::get<QString>(content) : QString(); }
    QString text() && { return isText() ? std::move(std::get<QString>(content)) : QString(); }
    QStringView view() const { return isText() ? QStringView(std::get<QString>(content)) : QStringView(); } // no copy
    std::optional<Decimal> number() const
    {
        return isNumber() ? std::optional(std::get<Decimal>(content)) : std::nullopt;
    }
    QDate day() const { return isMoment() ? std::get<Moment>(content).day : QDate(); }
    QTime time() const { return isMoment() ? std::get<Moment>(content).time : QTime(); }
    QDateTime moment() const { return isMoment() ? QDateTime(day(), time()) : QDateTime(); }

    friend bool operator==(const Value &a, const Value &b) { return a.content == b.content; }
    /** Null sorts first, then texts, then numbers, then moments; values of one kind sort by their own order. */
    friend bool operator<(const Value &a, const Value &b) { return a.content < b.content; }

private:
    struct Moment // local time; a QDateTime would look up the time zone each time one is created
    {
        QDate day;
        QTime time;
        friend bool operator==(const Moment &, const Moment &) = default;
        friend bool operator<(const Moment &a, const Moment &b)
        {
            return std::pair(a.day, a.time) < std::pair(b.day, b.time);
        }
    };
    std::variant<std::monostate, QString, Decimal, Moment> content;
};
