#pragma once
#include <QString>

/** Returns the value to store in emp.emppass: "" for no password, otherwise a salted hash, different each time. */
QString storedPassword(const QString &typed);

/** Compares a typed password with emp.emppass, which may be Base64 in old databases. Always false if that is null. */
bool passwordMatches(const QString &typed, const QString &stored);
