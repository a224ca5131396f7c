#pragma once
#include <QString>
#include <vector>

class DataWindow;

/** What a cell has to hold before its list may be saved, and what is said of a row that lacks it. */
struct CellCheck {
    QString column, missing;
    bool refusesZero = false;
};

/**
 * Whether a list may be saved. If not, the operator has been told, and stands in the cell that lacks something.
 * Without a text for noRows it may be empty.
 */
bool f_save_text(DataWindow &list, const QString &noRows, const std::vector<CellCheck> &checks);
