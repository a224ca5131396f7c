#pragma once
#include <QString>

class uo_comctl_datetime;

/** Returns the picker's date ("2024/03/07") or, from a time-only picker, its time ("13:05:06"); "[NONE]" if empty. */
QString f_getdate(uo_comctl_datetime *picker);
