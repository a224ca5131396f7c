#include "datawindow/describe.h"
#include "datawindow/datastore.h"
#include "datawindow/format.h"
#include <QRegularExpression>
#include <algorithm>

using namespace Qt::StringLiterals;

namespace
{
QString text(const QString &value) { return value; }
QString text(int value) { return QString::number(value); }
QString text(Qt::AlignmentFlag value)
{
    return text(value == Qt::AlignRight ? 1 : value == Qt::AlignHCenter ? 2 : value == Qt::AlignJustify ? 3 : 0);
}
/** With the expression, if the property has one. */
template <class T> QString text(const Property<T> &property, const QString &value)
{
    return property.expression ? value + u'\t' + property.expression.text() : value;
}
template <class T> QString text(const Property<T> &property) { return text(property, text(property.value)); }

QString names(const auto &list, auto name)
{
    QStringList names;
    for (const auto &element : list)
        names << std::invoke(name, element);
    return names.join(u'\t');
}

QString typeName(const DataType &type)
{
    switch (type.kind) {
    case DataType::Text:
        return type.size > 0 ? u"char(%1)"_s.arg(type.size) : u"char"_s;
    case DataType::Number:
        return type.size < 0 ? u"number"_s : type.size == 0 ? u"long"_s : u"decimal(%1)"_s.arg(type.size);
    default:
        return type.kind == DataType::Date ? u"date"_s : u"datetime"_s;
    }
}

using OfReport = std::pair<QStringView, QString (*)(const Definition &)>;
const OfReport reportProperties[] = {
    {u"processing",
     [](auto &d) {
         return text(d.style == Definition::Grid ? 1 : d.style == Definition::Form ? 0 : 4);
     }},
    {u"units",
     [](auto &d) {
         return text(d.units == Definition::Pixel ? 1 : d.units == Definition::Pbu ? 0 : d.units);
     }},
    {u"bands", [](auto &d) { return names(d.bands, &Band::name); }},
    {u"objects", [](auto &d) { return names(d.items, &Item::name); }},
    {u"sparse", [](auto &d) { return names(d.sparse, [&](int column) { return d.columns[size_t(column)].name; }); }},
    {u"nested", [](auto &d) { return std::ranges::count(d.items, Item::Report, &Item::type) ? u"yes"_s : u"no"_s; }},
    {u"rows_per_detail", [](auto &d) { return text(std::max(1, d.rowsPerDetail)); }},
    {u"readonly", [](auto &d) { return d.readOnly ? u"yes"_s : u"no"_s; }},
    {u"zoom", [](auto &) { return u"100"_s; }},
    {u"print.paper.size", [](auto &d) { return text(d.print.paper); }},
    {u"print.orientation", [](auto &d) { return text(d.print.landscape ? 1 : 2); }},
    {u"print.margin.left", [](auto &d) { return text(d.print.left); }},
    {u"print.margin.right", [](auto &d) { return text(d.print.right); }},
    {u"print.margin.top", [](auto &d) { return text(d.print.top); }},
    {u"print.margin.bottom", [](auto &d) { return text(d.print.bottom); }},
};

using OfItem = std::pair<QStringView, QString (*)(const Definition &, const Item &)>;
const QStringView itemTypes[] = {u"text", u"column", u"compute", u"line", u"report"};
const QStringView editStyles[] = {u"edit", u"ddlb", u"dddw", u"checkbox", u"editmask"};
const OfItem itemProperties[] = {
    {u"band", [](auto &, auto &item) { return item.band; }},
    {u"type", [](auto &, auto &item) { return itemTypes[item.type].toString(); }},
    {u"x", [](auto &, auto &item) { return text(item.x); }},
    {u"y", [](auto &, auto &item) { return text(item.y); }},
    {u"width", [](auto &, auto &item) { return text(item.width); }},
    {u"height", [](auto &, auto &item) { return text(item.height); }},
    {u"x1", [](auto &, auto &item) { return text(item.x); }},
    {u"y1", [](auto &, auto &item) { return text(item.y); }},
    {u"x2", [](auto &, auto &item) { return text(item.x.value + item.width.value); }},
    {u"y2", [](auto &, auto &item) { return text(item.y.value + item.height.value); }},
    {u"visible", [](auto &, auto &item) { return text(item.visible, text(int(item.visible.value))); }},
    {u"tag", [](auto &, auto &item) { return item.tag; }},
    {u"text", [](auto &, auto &item) { return item.type == Item::Text ? text(item.text) : u"!"_s; }},
    {u"expression", [](auto &, auto &item) { return item.type == Item::Compute ? item.expression.text() : u"!"_s; }},
    {u"dataobject", [](auto &, auto &item) { return item.type == Item::Report ? item.report : u"!"_s; }},
    {u"coltype",
     [](auto &, auto &item) {
         return item.type == Item::Column || item.type == Item::Compute ? typeName(item.valueType) : u"!"_s;
     }},
    {u"format", [](auto &, auto &item) { return text(item.format); }},
    {u"color", [](auto &, auto &item) { return text(item.color); }},
    {u"background.color", [](auto &, auto &item) { return text(item.background); }},
    {u"alignment", [](auto &, auto &item) { return text(item.align); }},
    {u"border", [](auto &, auto &item) { return text(item.border); }},
    {u"font.face", [](auto &, auto &item) { return text(item.font.face); }},
    {u"font.height", [](auto &, auto &item) { return text(item.font.size, text(-item.font.size.value)); }},
    {u"font.weight",
     [](auto &, auto &item) { return text(item.font.bold, item.font.bold.value ? u"700"_s : u"400"_s); }},
    {u"font.italic", [](auto &, auto &item) { return text(item.font.italic, text(int(item.font.italic.value))); }},
    {u"pen.color", [](auto &, auto &item) { return text(item.color); }},
    {u"pen.style", [](auto &, auto &item) { return text(item.pen); }},
    {u"pen.width", [](auto &, auto &item) { return text(item.thickness); }},
    {u"edit.style",
     [](auto &d, auto &item) {
         return item.type == Item::Column ? editStyles[d.columns[size_t(item.column)].edit.style].toString() : u"!"_s;
     }},
    {u"edit.codetable",
     [](auto &d, auto &item) {
         return item.type == Item::Column && d.columns[size_t(item.column)].edit.style == Edit::List ? u"yes"_s
                                                                                                     : u"no"_s;
     }},
};

QString describeBand(const Definition &d, const QString &path)
{
    const qsizetype dot = path.lastIndexOf(u'.');
    const Band *band = d.band(path.first(std::max<qsizetype>(0, dot)));
    const QString property = path.sliced(dot + 1);
    return !band || (property != "height"_L1 && property != "color"_L1) ? u"!"_s
           : property == "height"_L1                                    ? text(band->height)
                                                                        : text(band->color);
}
} // namespace

QString describe(const DataStore &store, const QString &path)
{
    static const QRegularExpression evaluation(u"^\\s*evaluate\\s*\\(\\s*(['\"])(.*)\\1\\s*,\\s*(\\d+)\\s*\\)\\s*$"_s,
                                               QRegularExpression::CaseInsensitiveOption |
                                                   QRegularExpression::DotMatchesEverythingOption);
    if (const auto match = evaluation.match(path); match.hasMatch()) {
        try {
            return formatted(store.evaluate(match.captured(2), std::max(0, match.captured(3).toInt() - 1)));
        } catch (const ExpressionError &) {
            return u"!"_s;
        }
    }

    const Definition &d = store.definition();
    const QString wanted = path.toLower().remove(u' ');
    const qsizetype dot = wanted.indexOf(u'.');
    const QString object = wanted.first(std::max<qsizetype>(0, dot)), property = wanted.sliced(dot + 1);
    if (object == "datawindow"_L1) {
        const auto found = std::ranges::find(reportProperties, property, &OfReport::first);
        return found == std::end(reportProperties) ? describeBand(d, property) : found->second(d);
    }
    const auto item = std::ranges::find_if(d.items, [&](const Item &item) { return item.name.toLower() == object; });
    const auto found = std::ranges::find(itemProperties, property, &OfItem::first);
    if (item == d.items.end() || found == std::end(itemProperties))
        return u"!"_s;
    const QString answer = found->second(d, *item);
    return answer.isEmpty() ? u"?"_s : answer;
}
