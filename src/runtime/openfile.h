#pragma once
#include <QString>
#include <functional>

/** Opens a file with the desktop's program for its type; returns false if there is none. Replaced by tests. */
extern std::function<bool(const QString &file)> openFile;
