#pragma once
#include <QString>

/** Removes the text before the first separator from source, together with the separator, and returns the text. Takes
 * the whole source if it has no separator. The separator must be a single character. */
QString f_get_token(QString &source, const QString &separator);
