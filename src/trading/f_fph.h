#pragma once
#include <QString>
#include <optional>

/**
 * Takes the day's next document number, "20240307-0001", for good: one that no document uses stays unused.
 * "full" when the day has none left, which the operator has then been told.
 */
QString f_fph();
inline QString f_fph_rq() { return f_fph(); }

/** The same, if no stored document bears that number. Nothing: there is none, and the operator knows why. */
std::optional<QString> newDocumentNumber();
