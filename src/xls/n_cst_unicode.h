#pragma once
#include <QString>

// Convert texts between UTF-16, as the program holds them, and a Windows code page, given by its number. 0 is GBK.
QString of_to_unicode(const QByteArray &text, int codePage = 0);
/** Characters that the code page doesn't have become the replacement. */
QByteArray of_from_unicode(const QString &text, int codePage = 0, char replacement = '?');
