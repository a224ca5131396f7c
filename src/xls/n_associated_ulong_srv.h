#pragma once
#include <QtGlobal>
#include <optional>
#include <vector>

/** A list of numbers in the order in which they were added. Positions count from 1; position 0 means: not found. */
class n_associated_ulong_srv
{
public:
    int of_add_value(quint32 value); // returns the position of the value
    int of_count() const { return int(values.size()); }
    std::optional<quint32> of_get_value(int position) const;
    int of_find_value(quint32 value) const;      // returns the first position of the value
    int of_find_next_value(quint32 least) const; // returns the last position of the smallest value >= least
    void of_sort_values();                       // sorts in ascending order and removes duplicates

private:
    std::vector<quint32> values;
};
