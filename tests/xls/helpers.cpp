#include "support/fixture.h"
#include "xls/n_associated_ulong_srv.h"
#include "xls/n_cst_sst.h"
#include "xls/n_xls_worksheet.h"
#include <QBuffer>

TEST(HashTable, SlotsDoubleUpToTheLimit)
{
    EXPECT_EQ(of_hash(QByteArray("abc")), 112371u);
    EXPECT_EQ(of_hash(u"abc"_s), 3918397533u);

    for (const auto &[wanted, slotCount] : {std::pair(8, 8), {9, 16}, {16, 16}, {17, 32}}) {
        n_cst_hash_long table;
        EXPECT_TRUE(table.of_reserve(wanted));
        EXPECT_EQ(table.of_get_slot_count(), slotCount);
    }
    n_cst_hash_long table;
    for (int i = 0; i < 8; ++i)
        table.of_add(QByteArray::number(i), i);
    EXPECT_EQ(table.of_get_slot_count(), 8);
    table.of_set_slot_limit(3); // fewer than there are
    EXPECT_FALSE(table.of_grow(1));
    EXPECT_FALSE(table.of_reserve(9));
    for (int i = 8; i < 1000; ++i)
        table.of_add(QByteArray::number(i), i);
    EXPECT_EQ(table.of_get_slot_count(), 8);
    EXPECT_EQ(*table.of_find("999"), 999);
    table.of_set_slot_limit(-5);
    table.of_add("999", 70000);
    EXPECT_EQ(table.of_get_slot_count(), 16);
    EXPECT_EQ(*table.of_find("999"), 70000);
    EXPECT_EQ(table.entry_count(), 1000);
}

TEST(HashTable, ForgetsWhatIsRemoved)
{
    n_cst_unicode_hash_long table;
    for (const auto &[key, value] : {std::pair(u"A"_s, 1), {u"a"_s, 2}, {u""_s, 3}})
        table.of_add(key, value);
    table.of_remove(u"A"_s);
    table.of_remove(u"b"_s);
    EXPECT_FALSE(table.of_exists(u"A"_s));
    EXPECT_EQ(table.of_find(u"A"_s), nullptr);
    QStringList keys;
    for (const QString *key : table.of_get_keys())
        keys << *key;
    EXPECT_EQ(keys, QStringList({u"a"_s, u""_s}));
}

TEST(n_associated_ulong_srv, FindsPositionsFromOne)
{
    n_associated_ulong_srv list;
    EXPECT_EQ(list.of_find_next_value(0), 0);
    for (quint32 value : {7, 3, 7})
        list.of_add_value(value);
    EXPECT_EQ(list.of_find_value(7), 1);
    EXPECT_EQ(list.of_find_value(4), 0);
    EXPECT_EQ(list.of_find_next_value(4), 3);
    EXPECT_EQ(list.of_find_next_value(8), 0);
    list.of_sort_values();
    EXPECT_EQ(list.of_count(), 2);
    EXPECT_EQ(list.of_get_value(2), 7u);
    EXPECT_EQ(list.of_get_value(3), std::nullopt);
}

TEST(n_cst_unicode, ConvertsCodePages)
{
    const struct {
        QString text;
        int codePage;
        char replacement;
        QByteArray bytes;
    } cases[] = {
        {u"abc"_s, 0, '?', "abc"},
        {u"合a"_s, 0, '?', "\xBA\xCF\x61"},
        {u"한a"_s, 0, '?', "?a"},
        {u"한a"_s, 0, '_', "_a"},
        {u"é合"_s, 1252, '?', "\xE9?"},
        {{}, 0, '?', {}},
        {u"合"_s, 65001, '?', "\xE5\x90\x88"},
    };
    for (const auto &[text, codePage, replacement, bytes] : cases) {
        EXPECT_EQ(of_from_unicode(text, codePage, replacement), bytes) << text.toStdString();
        if (!bytes.contains(replacement)) {
            EXPECT_EQ(of_to_unicode(bytes, codePage), text);
        }
    }
    EXPECT_EQ(of_to_unicode("a", 99999), QString()); // no such code page
    n_cst_sst texts;
    EXPECT_EQ(texts.of_add_string(u"合计"_s), texts.of_add_text("\xBA\xCF\xBC\xC6"));
}

TEST(n_xls_subroutines, ReadsHexadecimalDigitsInPairs)
{
    const std::pair<QString, std::string> cases[] = {
        {u"41"_s, "\x41"}, {u"4"_s, "\x04"}, {u"4G"_s, "\x40"}, {u""_s, ""}, {u"D05"_s, "\xD0\x05"}};
    for (const auto &[digits, bytes] : cases)
        EXPECT_EQ(of_hex_to_blob(digits), bytes) << digits.toStdString();
}

TEST(n_xls_worksheet, HashesPasswordsAsReadersDo)
{
    const std::pair<QString, int> cases[] = {{u""_s, 0},
                                             {u"test"_s, 0xCBEB},
                                             {u"password"_s, 0x83AF},
                                             {u"密码123"_s, 0xD73A},
                                             {u"a"_s.repeated(40), 0xC9DF}};
    for (const auto &[password, hash] : cases)
        EXPECT_EQ(n_xls_worksheet::of_password_hash(password), hash) << password.toStdString();
}

TEST(n_xls_data, ContinuesLongRecords)
{
    const std::pair<int, std::vector<int>> cases[] = {
        {8224, {8224}}, {8225, {8224, 1}}, {3 * 8224, {8224, 8224, 8224}}, {20000, {8224, 8224, 3552}}};
    for (const auto &[size, expected] : cases) {
        n_xls_data data;
        data.of_append(Record::MsoDrawing, std::string(size_t(size), 'x'));
        QBuffer file;
        file.open(QIODevice::ReadWrite);
        EXPECT_TRUE(data.of_write_to(file));
        std::vector<int> sizes;
        for (file.seek(0); !file.atEnd();) {
            const QByteArray head = file.read(4);
            EXPECT_EQ(head[0], char(sizes.empty() ? Record::MsoDrawing : Record::Continue));
            sizes.push_back(quint8(head[2]) + quint8(head[3]) * 256);
            EXPECT_EQ(file.read(sizes.back()), QByteArray(sizes.back(), 'x'));
        }
        EXPECT_EQ(sizes, expected);
    }
}
