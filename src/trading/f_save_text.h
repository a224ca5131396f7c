#pragma once
#include <QString>
#include <vector>

class DataStore;

/** What a cell has to hold before its list may be saved, and what is said of a row that lacks it. */
struct CellCheck {
    QString column, missing;
    bool refusesZero = false;
};

/** Whether a list may be saved; the operator has been told when not. Without a text for noRows it may be empty. */
bool f_save_text(const DataStore &list, const QString &noRows, const std::vector<CellCheck> &checks);
