#pragma once
#include <QDateTime>
#include <functional>

inline std::function<QDateTime()> currentDateTime = [] { return QDateTime::currentDateTime(); }; // tests set the clock
inline QDate today() { return currentDateTime().date(); }
