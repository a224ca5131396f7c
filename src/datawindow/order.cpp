#include "datawindow/datastore.h"
#include "runtime/namebox.h"
#include <QRegularExpression>
#include <algorithm>
#include <cmath>
#include <ranges>

using namespace Qt::StringLiterals;

void DataStore::filter(const QString &expression)
{
    d.filter = expression.isEmpty() ? Expression() : Expression(expression, d);
    beginResetModel();
    applyFilter();
    applyOrder(); // applyFilter() has put the rows that were hidden at the end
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

/** Returns a number for each row. The numbers sort in the same order as the values of the expression. */
static std::vector<double> places(const DataStore &store, const Expression &of)
{
    std::vector<double> places(size_t(store.rowCount()));
    Value room;
    const auto value = [&](size_t row) -> const Value & { return of.evaluate(store, int(row), room); };
    if (of.type() == DataType::Text) {
        QHash<QString, double> known; // many rows have the same text: each is sorted only once
        for (size_t row = 0; row < places.size(); ++row)
            known.insert(value(row).text(), 0);
        double place = 0;
        for (const QString &text : inNameOrder(known.keys()))
            known[text] = ++place;
        for (size_t row = 0; row < places.size(); ++row)
            places[row] = known.value(value(row).text());
        return places;
    }
    for (size_t row = 0; row < places.size(); ++row) {
        const Value &at = value(row);
        places[row] = at.isNumber()   ? at.number()->toDouble()
                      : at.isMoment() ? double(at.day().toJulianDay()) * 86400000 + at.time().msecsSinceStartOfDay()
                                      : -HUGE_VAL; // rows without a value come first
    }
    return places;
}

/** Sorts by each criterion in turn, the last one first. Rows that are equal in one criterion keep their order, so the
 * first criterion counts most. */
void DataStore::applyOrder()
{
    if (d.sort.empty()) {
        std::ranges::sort(rows); // places are numbered in the order of reading
        forgetResults();
    }
    for (const auto &[of, descending] : d.sort | std::views::reverse) {
        std::vector<std::pair<double, int>> sorted;
        sorted.reserve(rows.size());
        for (double place : places(*this, of))
            sorted.emplace_back(descending ? -place : place, int(sorted.size()));
        std::ranges::sort(sorted);
        std::vector<int> ordered;
        ordered.reserve(rows.size());
        for (const auto &[place, row] : sorted)
            ordered.push_back(rows[size_t(row)]);
        rows = std::move(ordered);
        forgetResults();
    }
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
    return known.evaluate(*this, row);
}

void DataStore::forgetResults()
{
    starts.clear();
    texts.clear();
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
