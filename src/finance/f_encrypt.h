#pragma once
#include <QByteArray>

/** Scrambles a text under a key, and restores it. This hides nothing from anyone who tries: never use it for secrets.
 */
QByteArray f_encrypt(const QByteArray &text, const QByteArray &key);
QByteArray f_decrypt(const QByteArray &scrambled, const QByteArray &key);
