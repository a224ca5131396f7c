#include "datawindow/datastore.h"
#include <QRegularExpression>
#include <algorithm>
#include <bit>
#include <span>

using namespace Qt::StringLiterals;

void DataStore::filter(const QString &expression)
{
    d.filter = expression.isEmpty() ? Expression() : Expression(expression, d);
    beginResetModel();
    applyFilter();
    endResetModel();
}

void DataStore::applyFilter()
{
    rows.insert(rows.end(), setAside.begin(), setAside.end());
    setAside.clear();
    forgetResults();
    if (!d.filter)
        return;
    std::vector<int> passing;
    for (int row = 0; row < rowCount(); ++row)
        (d.filter.holds(*this, row) ? passing : setAside).push_back(rows[size_t(row)]);
    rows = std::move(passing);
    forgetResults();
}

std::vector<SortKey> sortKeys(const QString &criterion, const Definition &definition)
{
    static const QRegularExpression form(u"^\\s*(.+?)(?:\\s+([AD]))?\\s*$"_s,
                                         QRegularExpression::CaseInsensitiveOption);
    std::vector<SortKey> keys;
    for (const QString &part : criterion.split(u',', Qt::SkipEmptyParts)) {
        const auto match = form.match(part);
        keys.push_back({Expression(match.captured(1), definition), match.captured(2).toUpper() == u'D'});
    }
    return keys;
}

void DataStore::sort(const QString &criterion)
{
    d.sort = sortKeys(criterion, d);
    beginResetModel();
    applyOrder();
    endResetModel();
}

namespace
{
/** Part of a value as a number that orders like it. A text has a part for every four characters. */
quint64 partOf(const Value &value, qsizetype part)
{
    if (value.isText()) {
        const QStringView text = value.view();
        quint64 characters = 0;
        for (qsizetype i = part * 4; i < part * 4 + 4; ++i)
            characters = characters << 16 | (i < text.size() ? text[i].unicode() : 0);
        return characters;
    }
    if (value.isNull())
        return 0;
    const double number = value.isNumber()
                              ? value.number()->toDouble()
                              : double(value.day().toJulianDay()) * 86400000 + value.time().msecsSinceStartOfDay();
    const auto bits = std::bit_cast<quint64>(number);
    return number < 0 ? ~bits : bits | 1ull << 63;
}

struct Sorted {
    quint64 part;
    int row;
};

/**
 * Orders the rows by one part of one sort key, then those that agree in it by the next: each value is looked at once
 * for every four characters, not in every comparison.
 */
void sortRows(const DataStore &store, std::span<Sorted> rows, std::span<const SortKey> keys, qsizetype part = 0)
{
    if (rows.size() < 2 || keys.empty())
        return;
    const auto &[of, descending] = keys.front();
    Value room;
    for (Sorted &row : rows) {
        row.part = partOf(of.at(store, row.row, room), part);
        if (descending)
            row.part = ~row.part;
    }
    const auto isBefore = [](const Sorted &a, const Sorted &b) {
        return a.part < b.part || (a.part == b.part && a.row < b.row);
    };
    if (!std::ranges::is_sorted(rows, isBefore)) // names often begin alike
        std::ranges::sort(rows, isBefore);
    for (auto first = rows.begin(); first != rows.end();) {
        const auto next =
            std::find_if(first, rows.end(), [first](const Sorted &row) { return row.part != first->part; });
        const quint64 shared = descending ? ~first->part : first->part;
        if (of.type() == DataType::Text && (shared & 0xffff))
            sortRows(store, {first, next}, keys, part + 1);
        else
            sortRows(store, {first, next}, keys.subspan(1));
        first = next;
    }
}
} // namespace

void DataStore::applyOrder()
{
    std::vector<Sorted> sorted;
    for (int row = 0; row < rowCount(); ++row)
        sorted.push_back({0, row});
    sortRows(*this, sorted, d.sort);
    std::vector<int> ordered;
    for (const Sorted &row : sorted)
        ordered.push_back(rows[size_t(row.row)]);
    rows = std::move(ordered);
    forgetResults();
}

int DataStore::find(const QString &expression, int from, int to) const
{
    const Expression matches(expression, d);
    const int last = rowCount() - 1;
    if (last < 0 || (to < 0 && from > last))
        return -1;
    from = std::clamp(from, 0, last);
    to = to < 0 ? last : std::min(to, last);
    for (int row = from;; row += from <= to ? 1 : -1) {
        if (matches.holds(*this, row))
            return row;
        if (row == to)
            return -1;
    }
}

Value DataStore::evaluate(const QString &expression, int row) const
{
    Expression &known = compiled[expression];
    if (!known)
        known = Expression(expression, d);
    return known.at(*this, row);
}

void DataStore::forgetResults()
{
    starts.clear();
    aggregates.clear();
    reports.clear();
}

const std::vector<int> &DataStore::groupStarts(int level) const
{
    auto [found, isNew] = starts.try_emplace(level);
    std::vector<int> &begins = found->second;
    if (!isNew)
        return begins;
    const auto differs = [&](int row) {
        for (int i = 0; i < level; ++i)
            for (int column : d.groups[size_t(i)].columns)
                if (!(value(row, column) == value(row - 1, column)))
                    return true;
        return false;
    };
    for (int row = 0; row < rowCount(); ++row)
        if (row == 0 || (level > 0 && differs(row)))
            begins.push_back(row);
    return begins;
}

Value DataStore::aggregate(const std::shared_ptr<const Aggregate> &what, int row) const
{
    const std::vector<int> &begins = groupStarts(what->level);
    auto found = aggregates.find(what);
    if (found == aggregates.end()) {
        std::vector<Value> values;
        for (size_t i = 0; i < begins.size(); ++i)
            values.push_back(what->over(*this, begins[i], i + 1 < begins.size() ? begins[i + 1] : rowCount()));
        if (begins.empty())
            values.push_back(what->over(*this, 0, 0));
        found = aggregates.emplace(what, std::move(values)).first;
    }
    const auto next = std::ranges::upper_bound(begins, row);
    return found->second[size_t(std::max<std::ptrdiff_t>(0, next - begins.begin() - 1))];
}
