#pragma once
#include <QString>
#include <optional>

/**
 * Returns the day's next document number, such as "20240307-0001". The next call returns another one, even if no
 * document is stored under this one. When the day has no number left, tells the operator and returns "full".
 */
QString f_fph();
inline QString f_fph_rq() { return f_fph(); }

/**
 * Returns a number for a new document. Returns nothing if none is left or if a stored document already has the number,
 * which happens after the computer's date was changed. The operator has been told then.
 */
std::optional<QString> newDocumentNumber();
