#pragma once
#include <QString>

class uo_comctl_datetime;

/** Returns the picker's date ("2024/03/07") or, from a time-only picker, its time ("13:05:06"). An empty date
 * gives "[NONE]" if the picker isn't required. Throws InvalidText in the same cases as of_getvalue(). */
QString f_getdate(uo_comctl_datetime *picker);
