#include "trading/nvo_encrypt.h"
#include "support/fixture.h"

TEST(nvo_encrypt, EncodesGbkBytesAndReadsThemBack)
{
    const nvo_encrypt codec;
    for (auto [text, encoded] :
         {std::pair(u""_s, u""_s), {u"a"_s, u"YQ=="_s}, {u"中"_s, u"1tA="_s}, {u"abc"_s, u"YWJj"_s}}) {
        EXPECT_EQ(codec.of_encode(text), encoded);
        EXPECT_EQ(codec.of_decode(encoded), text);
    }
    const QString longText(9000, u'长');
    EXPECT_EQ(codec.of_decode(codec.of_encode(longText)), longText);

    for (auto [damaged, text] : {std::pair(u"===="_s, u""_s),
                                 {u"YQ====="_s, u"a"_s},
                                 {u"AAAA"_s, u""_s},
                                 {u"Y"_s, u"`"_s},
                                 {u"Y Jj"_s, u"`\u0002c"_s}})
        EXPECT_EQ(codec.of_decode(damaged), text) << damaged.toStdString();
}
