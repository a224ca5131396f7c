#pragma once
#include <QString>

class uo_comctl_datetime;

/** "2024/03/07", or "13:05:06" from a picker that shows only the time; "[NONE]" when it holds no value. */
QString f_getdate(uo_comctl_datetime *picker);
