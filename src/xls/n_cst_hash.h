#pragma once
#include <QString>
#include <algorithm>
#include <bit>
#include <ranges>
#include <span>
#include <unordered_map>
#include <vector>

template <std::ranges::contiguous_range Bytes> quint32 of_hash(const Bytes &key)
{
    quint32 hash = 0;
    for (std::byte byte : std::as_bytes(std::span(key)))
        hash = hash * 33 + quint32(byte);
    return hash + hash / 32;
}

/** A hash table that also lists its keys in the order in which they were added. */
template <class Key, class Value> class HashTable
{
public:
    HashTable()
    {
        entries.max_load_factor(1 << 20); // the map grows only in of_grow(), never by itself
        entries.rehash(size_t(slot_count));
    }
    HashTable(const HashTable &) = delete;

    /** Returns the value of the key. A key that is missing is added with the initial value. */
    Value &of_add_entry(const Key &key, const Value &initial = {})
    {
        if (entry_count() >= slot_count)
            of_grow(1);
        const auto [entry, isNew] = entries.try_emplace(key, initial);
        if (isNew)
            keys.push_back(&entry->first);
        return entry->second;
    }
    /** Returns the key's number, from 0; a new key gets the next one. For tables that only this function fills. */
    int numberOf(const Key &key) { return of_add_entry(key, entry_count()); }

    void of_add(const Key &key, const Value &value) { of_add_entry(key) = value; }
    bool of_exists(const Key &key) const { return entries.contains(key); }
    const Value *of_find(const Key &key) const // null if the key is missing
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

    // The number of slots doubles when there are as many entries as slots, which keeps lookups fast. At the slot limit,
    // further entries share slots, and lookups become slower.
    int of_get_slot_count() const { return slot_count; }
    bool of_grow(int doublings) // returns false if the slot limit forbids it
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
    void of_set_slot_limit(int most) // a negative number removes the limit
    {
        slot_limit = most < 0 ? unlimited : std::max(most, slot_count);
    }

private:
    struct Hash {
        size_t operator()(const Key &key) const { return of_hash(key); }
    };
    static constexpr int unlimited = 1 << 30;

    std::unordered_map<Key, Value, Hash> entries;
    std::vector<const Key *> keys; // point into entries, where keys keep their addresses
    int slot_count = 8, slot_limit = unlimited;
};

template <class Value> using n_cst_hash = HashTable<QByteArray, Value>; // keys are texts in a code page
template <class Value> using n_cst_hash_blob = HashTable<std::string, Value>;
using n_cst_hash_long = n_cst_hash<int>;
using n_cst_unicode_hash_long = HashTable<QString, int>;
