#pragma once
#include <QString>

class uo_comctl_datetime;

/**
 * Sets a picker from a text: "2024/3/7 13:05:06", or the date or the time alone. A missing or invalid date becomes
 * 1900/01/01, a missing or invalid time 00:00:00. A null text empties the picker. Returns false if that isn't allowed.
 */
bool f_setdate(uo_comctl_datetime *picker, const QString &text);
