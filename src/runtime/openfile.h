#pragma once
#include <QString>
#include <functional>

/** Opens a file with the desktop's program for its kind; false: there is none. Tests look at what would be opened. */
extern std::function<bool(const QString &file)> openFile;
