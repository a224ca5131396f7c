#pragma once
#include <QString>

/**
 * Takes the day's next document number, "20240307-0001", for good: one that no document uses stays unused.
 * "full" when the day has none left, which the operator has then been told.
 */
QString f_fph();
inline QString f_fph_rq() { return f_fph(); }
