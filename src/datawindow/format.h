#pragma once
#include "datawindow/expression.h"

/**
 * The value as a display format shows it: "#,##0.00", "0.0%", "yyyy-mm-dd hh:mm", "[general]" or one of the other
 * names. A number's format may have parts for negative numbers and for zero, as in "0.00;-0.00;--".
 */
QString formatted(const Value &value, QStringView format = u"[general]");

/** The pattern that such a format stands for with this value; a number may be shown without any. */
QStringView patternOf(const Value &value, QStringView format);

/** What an operator typed into a cell of that type, full-width digits included; nothing when it makes no sense. */
std::optional<Value> typedValue(const QString &text, const DataType &type);
