#pragma once
#include "datawindow/expression.h"

/**
 * Returns the value as text in a display format, such as "#,##0.00", "0.0%", "yyyy-mm-dd hh:mm" or "[general]".
 * A number's format may have parts for negative numbers and for zero, as in "0.00;-0.00;--". See README.md.
 */
QString formatted(const Value &value, QStringView format = u"[general]");

/** Returns the pattern that a named format such as "[general]" or "[date]" means for this value, and any other format
 * unchanged. An empty pattern shows a number with the digits it has. */
QStringView patternOf(const Value &value, QStringView format);

/** Returns the value of a text that the operator typed into a cell of this type; digits may be full-width. Returns
 * nullopt if the text makes no sense there. */
std::optional<Value> typedValue(const QString &text, const DataType &type);
