#include "finance/f_encrypt.h"
#include "support/fixture.h"
#include <QRandomGenerator>

TEST(f_encrypt, IsUndoneByTheSameKeyOnly)
{
    EXPECT_EQ(f_encrypt("AB", ""), QByteArray("A\x83"));
    EXPECT_EQ(f_encrypt("A", "ab"), QByteArray("\x67")); // the key adds 97 + 2 * 98 - 255 = 38
    EXPECT_NE(f_decrypt(f_encrypt("text", "ab"), "ba"), "text");
    EXPECT_EQ(f_encrypt("", "key"), "");
    EXPECT_EQ(f_encrypt("text", QByteArray()), "");
    EXPECT_EQ(f_decrypt("text", QByteArray()), "");

    QRandomGenerator random(1);
    const auto anyText = [&](int length) {
        QByteArray text(length, Qt::Uninitialized);
        for (char &byte : text)
            byte = char(random.bounded(1, 255));
        return text;
    };
    for (int i = 0; i < 1000; ++i) {
        const QByteArray text = anyText(40), key = anyText(random.bounded(30));
        ASSERT_EQ(f_decrypt(f_encrypt(text, key), key), text);
    }
}
