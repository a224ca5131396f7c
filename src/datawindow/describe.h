#pragma once
#include <QString>

class DataStore;

/**
 * Answers about a list by path, for code that asks for properties by their names: "khmc.width", "datawindow.bands",
 * "evaluate('sum(je)', 0)", whose rows count from 1. "!": there is no such thing; "?": it has no value. A property that
 * an expression works out answers with its fixed value, a tab, and the expression.
 */
QString describe(const DataStore &store, const QString &path);
