#pragma once
#include <QHashFunctions>
#include <unordered_map>
#include <vector>

/** Distinct values, numbered from 0 in the order in which they came. */
template <class T> class Numbered
{
public:
    /** The number of the value, which is new when the value is. */
    int add(const T &value)
    {
        const auto [entry, isNew] = numbers.try_emplace(value, size());
        if (isNew)
            values.push_back(&entry->first);
        return entry->second;
    }
    bool contains(const T &value) const { return numbers.contains(value); }
    int size() const { return int(values.size()); }
    const T &operator[](int number) const { return *values[size_t(number)]; }

private:
    std::unordered_map<T, int> numbers;
    std::vector<const T *> values; // entries of the map, which never move
};
