#pragma once
#include <QByteArray>

/** Scrambles a text with a key, and restores it. Anyone can break this cipher: never use it for secrets. */
QByteArray f_encrypt(const QByteArray &text, const QByteArray &key);
QByteArray f_decrypt(const QByteArray &scrambled, const QByteArray &key);
