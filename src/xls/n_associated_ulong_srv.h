#pragma once
#include <QtGlobal>
#include <optional>
#include <vector>

/** Numbers in the order in which they came. Positions count from 1; 0 means that there is none. */
class n_associated_ulong_srv
{
public:
    int of_add_value(quint32 value); // its position
    int of_count() const { return int(values.size()); }
    std::optional<quint32> of_get_value(int position) const;
    int of_find_value(quint32 value) const;      // the first position of the value
    int of_find_next_value(quint32 least) const; // the last position of the smallest value from that one on
    void of_sort_values();                       // from the smallest on, each once

private:
    std::vector<quint32> values;
};
