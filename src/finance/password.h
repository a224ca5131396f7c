#pragma once
#include <QString>

/** What emp.emppass holds for a password: "" for none, otherwise a salted hash, which is another one each time. */
QString storedPassword(const QString &typed);

/** Values from before passwords were hashed match too. An operator without a stored value can't log in. */
bool passwordMatches(const QString &typed, const QString &stored);
