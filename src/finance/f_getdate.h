#pragma once
#include <QString>

class uo_comctl_datetime;

/** "2024/03/07"; "[NONE]" when it holds no value. */
QString f_getdate(uo_comctl_datetime *picker);
