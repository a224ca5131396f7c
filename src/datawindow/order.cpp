#include "datawindow/datastore.h"
#include <QRegularExpression>
#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

QString quoted(const QString &text)
{
    return u'\'' + QString(text).replace(u'~', "~~"_L1).replace(u'\'', "~'"_L1) + u'\'';
}

void DataStore::filter(const QString &expression)
{
    wanted = expression;
    beginResetModel();
    applyFilter();
    endResetModel();
}

void DataStore::applyFilter()
{
    const Expression passes = wanted.isEmpty() ? Expression() : Expression(wanted, d);
    rows.insert(rows.end(), setAside.begin(), setAside.end());
    setAside.clear();
    forgetResults();
    if (!passes)
        return;
    std::vector<int> passing;
    for (int row = 0; row < rowCount(); ++row)
        (passes.holds(*this, row) ? passing : setAside).push_back(rows[size_t(row)]);
    rows = std::move(passing);
    forgetResults();
}

void DataStore::sort(const QString &criterion)
{
    order = criterion;
    beginResetModel();
    applyOrder();
    endResetModel();
}

/** A number that orders like the value; values that differ late have the same. */
static double roughly(const Value &value)
{
    if (value.isNull())
        return -INFINITY;
    if (value.isNumber())
        return value.number()->toDouble();
    if (value.isMoment())
        return double(value.day().toJulianDay()) * 86400000 + value.time().msecsSinceStartOfDay();
    double rough = 0;
    const QString text = value.text();
    for (qsizetype i = 0; i < 3; ++i)
        rough = rough * 65536 + (i < text.size() ? text[i].unicode() + 1 : 0);
    return rough;
}

void DataStore::applyOrder()
{
    struct Criterion {
        Expression of;
        bool descending;
    };
    std::vector<Criterion> criteria;
    for (const QString &part : order.split(u',', Qt::SkipEmptyParts)) {
        static const QRegularExpression form(u"^\\s*(.+?)(?:\\s+([AD]))?\\s*$"_s,
                                             QRegularExpression::CaseInsensitiveOption);
        const auto match = form.match(part);
        criteria.push_back({Expression(match.captured(1), d), match.captured(2).toUpper() == u'D'});
    }
    if (criteria.empty())
        return;

    struct Key {
        double rough;
        int row;
    };
    std::vector<Key> keys;
    keys.reserve(rows.size());
    for (int row = 0; row < rowCount(); ++row) {
        const double rough = roughly(criteria[0].of.at(*this, row));
        keys.push_back({criteria[0].descending ? -rough : rough, row});
    }
    std::ranges::sort(keys, [&](const Key &a, const Key &b) {
        if (a.rough != b.rough)
            return a.rough < b.rough;
        for (const auto &[of, descending] : criteria) {
            const Value first = of.at(*this, a.row), second = of.at(*this, b.row);
            if (!(first == second))
                return (first < second) != descending;
        }
        return a.row < b.row;
    });
    std::vector<int> ordered;
    ordered.reserve(rows.size());
    for (const Key &key : keys)
        ordered.push_back(rows[size_t(key.row)]);
    rows = std::move(ordered);
    forgetResults();
}

int DataStore::find(const QString &expression, int from, int to) const
{
    const Expression matches(expression, d);
    const int last = rowCount() - 1;
    if (last < 0)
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

void DataStore::setPage(int page, int count)
{
    currentPage = page;
    pages = count;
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
