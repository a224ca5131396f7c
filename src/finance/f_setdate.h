#pragma once
#include <QString>

class uo_comctl_datetime;

/**
 * Sets a picker from "2024/3/7 13:05:06", or from the date or the time alone; what is missing or isn't one becomes
 * 1900/01/01 or 00:00:00. A null text asks for no value. False: the picker refused.
 */
bool f_setdate(uo_comctl_datetime *picker, const QString &text);
