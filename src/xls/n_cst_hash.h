#pragma once
#include <QString>
#include <algorithm>
#include <bit>
#include <ranges>
#include <span>
#include <unordered_map>
#include <vector>

/** The hash of a text or of other bytes. */
template <std::ranges::contiguous_range Bytes> quint32 of_hash(const Bytes &key)
{
    quint32 hash = 0;
    for (std::byte byte : std::as_bytes(std::span(key)))
        hash = hash * 33 + quint32(byte);
    return hash + hash / 32;
}

/** Keys in the order in which they came, each with its value. */
template <class Key, class Value> class HashTable
{
public:
    HashTable()
    {
        entries.max_load_factor(1 << 20); // grows here only
        entries.rehash(size_t(slot_count));
    }
    HashTable(const HashTable &) = delete;

    /** The key's value; a key that is new begins with the given one. */
    Value &of_add_entry(const Key &key, const Value &initial = {})
    {
        if (entry_count() >= slot_count)
            of_grow(1);
        const auto [entry, isNew] = entries.try_emplace(key, initial);
        if (isNew)
            keys.push_back(&entry->first);
        return entry->second;
    }
    /** The key's number, from 0, in a table that does nothing but number its keys. */
    int numberOf(const Key &key) { return of_add_entry(key, entry_count()); }

    void of_add(const Key &key, const Value &value) { of_add_entry(key) = value; }
    bool of_exists(const Key &key) const { return entries.contains(key); }
    const Value *of_find(const Key &key) const // null: there is none
    {
        const auto entry = entries.find(key);
        return entry != entries.end() ? &entry->second : nullptr;
    }
    void of_remove(const Key &key)
    {
        std::erase_if(keys, [&key](const Key *known) { return *known == key; });
        entries.erase(key);
    }
    int entry_count() const { return int(keys.size()); }
    const std::vector<const Key *> &of_get_keys() const { return keys; }

    // Slots double when they are full, which keeps lookups fast. Where a limit forbids it, entries share slots.
    int of_get_slot_count() const { return slot_count; }
    bool of_grow(int doublings) // false: the limit forbids it
    {
        if (qint64(slot_count) << doublings > slot_limit)
            return false;
        slot_count <<= doublings;
        entries.rehash(size_t(slot_count));
        return true;
    }
    bool of_reserve(int wanted)
    {
        return wanted <= slot_count || of_grow(std::bit_width(unsigned(wanted - 1) / unsigned(slot_count)));
    }
    void of_set_slot_limit(int most) // below 0: no limit
    {
        slot_limit = most < 0 ? unlimited : std::max(most, slot_count);
    }

private:
    struct Hash {
        size_t operator()(const Key &key) const { return of_hash(key); }
    };
    static constexpr int unlimited = 1 << 30;

    std::unordered_map<Key, Value, Hash> entries;
    std::vector<const Key *> keys; // of the entries, which never move
    int slot_count = 8, slot_limit = unlimited;
};

template <class Value> using n_cst_hash = HashTable<QByteArray, Value>; // by texts in a code page
template <class Value> using n_cst_hash_blob = HashTable<std::string, Value>;
using n_cst_hash_long = n_cst_hash<int>;
using n_cst_unicode_hash_long = HashTable<QString, int>;
