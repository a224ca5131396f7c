#include "xls/n_associated_ulong_srv.h"
#include <algorithm>

int n_associated_ulong_srv::of_add_value(quint32 value)
{
    values.push_back(value);
    return of_count();
}

std::optional<quint32> n_associated_ulong_srv::of_get_value(int position) const
{
    return position >= 1 && position <= of_count() ? std::optional(values[size_t(position - 1)]) : std::nullopt;
}

int n_associated_ulong_srv::of_find_value(quint32 value) const
{
    const auto found = std::ranges::find(values, value);
    return found != values.end() ? int(found - values.begin()) + 1 : 0;
}

int n_associated_ulong_srv::of_find_next_value(quint32 least) const
{
    int next = 0;
    for (int position = 1; position <= of_count(); ++position)
        if (const auto value = of_get_value(position); value >= least && (next == 0 || value <= of_get_value(next)))
            next = position;
    return next;
}

void n_associated_ulong_srv::of_sort_values()
{
    std::ranges::sort(values);
    const auto repeated = std::ranges::unique(values);
    values.erase(repeated.begin(), repeated.end());
}
