#pragma once
#include <QString>
#include <vector>

class DataWindow;

/** A column in which every row needs a value before the list is saved, and the message about a row without one. */
struct CellCheck {
    QString column, missing; // missing follows the row's number: "第3" + "行数量不能空缺!"
    bool refusesZero = false;
};

/**
 * Returns true if no cell lacks anything, so that the list may be saved. Otherwise tells the operator and takes him to
 * the cell. noRows is the message for an empty list; if noRows is empty, such a list may be saved.
 */
bool f_save_text(DataWindow &list, const QString &noRows, const std::vector<CellCheck> &checks);
