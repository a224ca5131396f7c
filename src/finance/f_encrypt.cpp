#include "finance/f_encrypt.h"

static int folded(int sum) { return sum > 255 ? sum - 255 : sum; }

/** Returns the state with which both functions begin. Each scrambled byte is then added to it. */
static int startOf(const QByteArray &key)
{
    int sum = 0;
    for (int i = 0; i < key.size(); ++i)
        sum = folded(sum + quint8(key[i]) * (i + 1));
    while (sum > 255)
        sum -= 255;
    return sum;
}

QByteArray f_encrypt(const QByteArray &text, const QByteArray &key)
{
    if (key.isNull())
        return "";
    QByteArray scrambled = "";
    int state = startOf(key);
    for (const char byte : text) {
        const int code = folded(quint8(byte) + state);
        scrambled += char(code);
        state = folded(state + code);
    }
    return scrambled;
}

QByteArray f_decrypt(const QByteArray &scrambled, const QByteArray &key)
{
    if (key.isNull())
        return "";
    QByteArray text = "";
    int state = startOf(key);
    for (const char byte : scrambled) {
        const int code = quint8(byte) - state;
        if (code != 0) // no text holds a zero byte
            text += char(code < 0 ? code + 255 : code);
        state = folded(state + quint8(byte));
    }
    return text;
}
