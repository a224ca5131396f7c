#include "finance/password.h"
#include "support/fixture.h"

TEST(Password, MatchesWhatWasStored)
{
    const QString hash = storedPassword(u"密码Abc"_s), longHash = storedPassword(u"𠮷"_s);
    struct {
        QString typed, stored;
        bool matches;
    } const cases[] = {
        {u""_s, u""_s, true},
        {u"x"_s, u""_s, false},
        {u"密码Abc"_s, hash, true},
        {u"密码abc"_s, hash, false},
        {u""_s, hash, false},
        {hash, hash, false},
        {u"𠮷"_s, longHash, true},
        {u"𠮶"_s, longHash, false}, // they differ, though GBK has neither
        {u"x"_s, u"$argon2id$v=19$"_s, false},
        {u"中文"_s, u"1tDOxA=="_s, true}, // a password that was stored without a hash
        {u"中文"_s, u"1tDOxa=="_s, false},
        {u"1tDOxA=="_s, u"1tDOxA=="_s, false},
        {u""_s, u"1tDOxA=="_s, false},
        {u""_s, QString(), false},
        {u"x"_s, QString(), false},
    };
    for (const auto &[typed, stored, matches] : cases)
        EXPECT_EQ(passwordMatches(typed, stored), matches)
            << typed.toStdString() << " against " << stored.toStdString();
    EXPECT_EQ(storedPassword(u""_s), u""_s);
    EXPECT_FALSE(storedPassword(u""_s).isNull());
    EXPECT_NE(storedPassword(u"密码Abc"_s), hash);
}
