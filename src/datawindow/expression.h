#pragma once
#include "runtime/value.h"

/** What a filter, a computed field or a property works out for a row. */
class Expression
{
public:
    Expression() = default;
    explicit Expression(const QString &text) : source(text) {}

    QString text() const { return source; }
    explicit operator bool() const { return !source.isEmpty(); }

private:
    QString source;
};
