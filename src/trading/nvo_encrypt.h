#pragma once
#include <QString>

/** Base64 of a text's GBK bytes. Older passwords in the database have this form instead of a hash. */
class nvo_encrypt
{
public:
    QString of_encode(const QString &text) const;
    QString of_decode(const QString &text) const; // characters that Base64 doesn't have count as "A"
};
