#pragma once
#include <QString>

/** Cuts off and returns what stands before the separator, one character, or everything when there is none. */
QString f_get_token(QString &source, const QString &separator);
