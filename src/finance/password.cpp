#include "finance/password.h"
#include "runtime/gbk.h"
#include "trading/nvo_encrypt.h"
#include <array>
#include <new>
#include <sodium.h>

using namespace Qt::StringLiterals;

QString storedPassword(const QString &typed)
{
    if (typed.isEmpty())
        return u""_s;
    const QByteArray password = gbkBytes(typed);
    std::array<char, crypto_pwhash_STRBYTES> hash;
    if (sodium_init() < 0 ||
        crypto_pwhash_str(hash.data(), password.data(), password.size(), crypto_pwhash_OPSLIMIT_INTERACTIVE,
                          crypto_pwhash_MEMLIMIT_INTERACTIVE) != 0)
        throw std::bad_alloc();
    return QString::fromLatin1(hash.data());
}

bool passwordMatches(const QString &typed, const QString &stored)
{
    if (stored.isNull())
        return false;
    if (stored.isEmpty() || typed.isEmpty())
        return stored.isEmpty() && typed.isEmpty();
    if (!stored.startsWith(u'$')) // hashes begin with $, Base64 never does
        return nvo_encrypt().of_encode(typed) == stored;
    const QByteArray password = gbkBytes(typed);
    return sodium_init() >= 0 &&
           crypto_pwhash_str_verify(stored.toLatin1().constData(), password.data(), password.size()) == 0;
}
