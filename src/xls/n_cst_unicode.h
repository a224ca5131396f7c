#pragma once
#include <QString>

// Texts of the program are UTF-16; other programs may want them in a code page, by its number. 0 is GBK.
QString of_to_unicode(const QByteArray &text, int codePage = 0);
/** What the code page doesn't have becomes the replacement. */
QByteArray of_from_unicode(const QString &text, int codePage = 0, char replacement = '?');
