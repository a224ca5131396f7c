#pragma once
#include <QString>

/** Base64 of a text's GBK bytes: the form in which passwords were stored before they were hashed. */
class nvo_encrypt
{
public:
    QString of_encode(const QString &text) const;
    QString of_decode(const QString &text) const; // what isn't Base64 counts as "A"
};
