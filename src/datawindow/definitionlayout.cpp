#include "datawindow/definitionreader.h"
#include <QRegularExpression>
#include <algorithm>

using namespace Qt::StringLiterals;

/** Returns the key that sorts bands from top to bottom: kind, then level. Returns nothing for an unknown name. */
static std::optional<std::pair<int, int>> placeOf(const QString &band)
{
    static const QRegularExpression form(
        u"^(?:(header|detail|summary|footer)|header\\[(\\d+)\\]|(header|trailer)\\.(\\d+))$"_s);
    const auto match = form.match(band);
    if (!match.hasMatch())
        return {};
    if (!match.captured(2).isEmpty())
        return std::pair(0, match.captured(2).toInt());
    if (const int level = match.captured(4).toInt())
        return match.captured(3) == "header"_L1 ? std::pair(1, level) : std::pair(3, -level);
    static const QStringList plain = {u"header"_s, {}, u"detail"_s, {}, u"summary"_s, u"footer"_s};
    return std::pair(int(plain.indexOf(band)), 0);
}

void DefinitionReader::addSelect(const toml::node &node)
{
    QString text;
    get(node, text);
    static const QRegularExpression argument(u"'[^']*'|:(\\w+)"_s); // quoted texts may hold colons
    qsizetype done = 0;
    for (const auto &match : argument.globalMatch(text)) {
        if (!match.hasCaptured(1))
            continue;
        const auto found = std::ranges::find(d.arguments, match.captured(1), &Argument::name);
        if (found == d.arguments.end())
            fail(node.source(), u"there is no argument '%1'"_s.arg(match.captured(1)));
        d.argumentOrder.push_back(int(found - d.arguments.begin()));
        d.select += text.sliced(done, match.capturedStart() - done) + u'?';
        done = match.capturedEnd();
    }
    d.select += text.sliced(done);
}

void DefinitionReader::addBands(Entries &file, bool hasSummary)
{
    if (const toml::node *heights = file.find("heights")) {
        if (!heights->is_table())
            fail(heights->source(), u"a table in { } is expected"_s);
        for (const auto &[key, height] : *heights->as_table()) {
            Band &band = d.bands.emplace_back();
            band.name = QString::fromUtf8(key.str());
            get(height, band.height);
            if (!placeOf(band.name))
                fail(key.source(), u"there is no band '%1'"_s.arg(band.name));
        }
        std::ranges::sort(d.bands, {}, [](const Band &band) { return *placeOf(band.name); });
    } else {
        d.bands = {{u"header"_s, 20, {transparent}}, {u"detail"_s, 18, {transparent}}};
        if (hasSummary)
            d.bands.push_back({u"summary"_s, 18, {transparent}});
    }
}

void DefinitionReader::colorBands(const toml::node &node)
{
    Entries colors(*this, node);
    for (Band &band : d.bands)
        colors.take(band.name.toStdString(), band.color);
    colors.finish();
}

Item DefinitionReader::newItem(const QString &band, const QString &name, Item::Type type) const
{
    Item item;
    item.type = type;
    item.name = name;
    item.band = band;
    item.font = d.font;
    return item;
}

/** Reads the keys for an object's look, which all objects have in common. */
void DefinitionReader::takeLook(Entries &entries, Item &item)
{
    entries.take("visible", item.visible);
    entries.take("align", item.align);
    entries.take("format", item.format);
    entries.take("color", item.color);
    entries.take("background", item.background);
    entries.take("border", item.border);
    entries.take("font", item.font);
    entries.take("tag", item.tag);
    entries.take("wrap", item.wrap);
}

int DefinitionReader::heightOf(const QString &band, const toml::node &wantedBy) const
{
    const Band *found = d.band(band);
    if (!found)
        fail(wantedBy.source(), u"the band '%1' has no height"_s.arg(band));
    return found->height;
}

void DefinitionReader::nameColumn(const toml::node &node, Column &column)
{
    const toml::node *name = node.as_table()->get("name");
    QString wanted;
    if (name)
        get(*name, wanted);
    if (wanted.isEmpty() || d.column(wanted) >= 0)
        fail(node.source(), u"a column needs a name of its own"_s);
    column.name = wanted;
}

/** Adds a column with its name and type, so that the expressions of all columns can use it. A computed column gets its
 * name and type in compute(). */
void DefinitionReader::addColumn(const toml::node &node)
{
    if (!node.is_table())
        fail(node.source(), u"a table in { } is expected"_s);
    Column &column = d.columns.emplace_back();
    if (node.as_table()->contains("expr"))
        return;
    nameColumn(node, column);
    if (const toml::node *type = node.as_table()->get("type"))
        get(*type, column.type);
}

/** Reads the expression of a computed column. It may use all retrieved columns, and the computed ones before it. */
void DefinitionReader::compute(const toml::node &node, Column &column)
{
    if (const toml::node *expression = node.as_table()->get("expr")) {
        get(*expression, column.expression);
        column.type = {column.expression.type(), -1};
        nameColumn(node, column);
    }
}

/** Reads the other keys of a column. If it has a width, adds its field and heading at x. Moves x to the right of them
 * unless they are hidden. */
void DefinitionReader::placeColumn(const toml::node &node, Column &column, int &x)
{
    Entries entries(*this, node);
    entries.find("name");
    entries.find("type");
    if (entries.take("initial", column.initial) && column.initial.isText() != (column.type.kind == DataType::Text))
        fail(node.source(), u"'initial' is another kind of value than the column"_s);
    entries.take("edit", column.edit);
    if (entries.take("tab", column.tab))
        d.readOnly = false;
    entries.find("expr");

    Item field = newItem(u"detail"_s, column.name, column.expression ? Item::Compute : Item::Column);
    if (entries.take("width", field.width)) {
        field.column = int(&column - d.columns.data());
        field.expression = column.expression;
        field.valueType = column.type;
        field.x = x;
        field.y = 1;
        field.height = heightOf(field.band, node) - 2;
        if (column.type.kind == DataType::Number)
            field.align = Qt::AlignRight;
        Item heading = newItem(u"header"_s, column.name + "_t"_L1);
        heading.column = field.column;
        heading.x = field.x;
        heading.y = 1;
        heading.width = field.width;
        heading.height = heightOf(heading.band, node) - 2;
        heading.align = Qt::AlignHCenter;
        heading.text = column.name;
        entries.take("heading", heading.text);
        takeLook(entries, field);
        if (field.visible.value)
            x += field.width.value + 1;
        add(heading, node);
        add(field, node);
    } else {
        entries.take("visible", column.visible);
    }
    entries.finish();
}

bool DefinitionReader::takeContent(Entries &entries, Item &item)
{
    if (entries.take("text", item.text)) {
        item.type = Item::Text;
    } else if (entries.take("expr", item.expression)) {
        item.type = Item::Compute;
        item.valueType = {item.expression.type(), -1};
    } else {
        return false;
    }
    return true;
}

void DefinitionReader::addObject(const toml::node &node)
{
    Entries entries(*this, node);
    Item item = newItem(u"detail"_s);
    entries.take("in", item.band);
    entries.take("name", item.name);
    if (const toml::node *column = entries.find("column")) {
        item.type = Item::Column;
        item.column = columnNamed(*column);
        item.valueType = d.columns[size_t(item.column)].type;
        if (item.name.isEmpty())
            item.name = d.columns[size_t(item.column)].name;
    } else if (std::vector<int> ends; entries.take("line", ends)) {
        if (ends.size() != 4)
            fail(node.source(), u"a line runs from x, y to x, y"_s);
        item.type = Item::Line;
        item.x = ends[0];
        item.y = ends[1];
        item.width = ends[2] - ends[0];
        item.height = ends[3] - ends[1];
        entries.take("pen", item.pen);
        entries.take("thickness", item.thickness);
    } else if (entries.take("report", item.report)) {
        item.type = Item::Report;
        entries.take("args", item.arguments);
    } else if (!takeContent(entries, item)) {
        fail(node.source(), u"an object needs one of text, column, expr, line, report"_s);
    }
    if (item.type != Item::Line) {
        std::pair<Property<int>, Property<int>> position, size;
        entries.need("at", position);
        entries.need("size", size);
        std::tie(item.x, item.y) = position;
        std::tie(item.width, item.height) = size;
    }
    if (item.type == Item::Text && item.name.endsWith("_t"_L1)) // a heading is hidden with its column
        item.column = d.column(item.name.chopped(2));
    entries.take("row_in_detail", item.rowInDetail);
    addRest(entries, item, node);
}

/** Adds a total below a column. */
void DefinitionReader::addSummary(const toml::node &node)
{
    Entries entries(*this, node);
    Item item = newItem(u"summary"_s);
    const toml::node *under = entries.find("under");
    const Item *field = under ? d.item(d.columns[size_t(columnNamed(*under))].name) : nullptr;
    if (!field)
        fail(node.source(), u"a total stands under a column that is shown"_s);
    item.column = field->column;
    item.x = field->x;
    item.y = 1;
    item.width = field->width;
    item.height = heightOf(item.band, node) - 2;
    item.align = field->align;
    item.format = field->format;
    entries.take("name", item.name);
    if (!takeContent(entries, item))
        fail(node.source(), u"a total needs text or expr"_s);
    addRest(entries, item, node);
}

/** Reads the keys that objects and totals have in common, refuses any others, and adds the object. */
void DefinitionReader::addRest(Entries &entries, Item item, const toml::node &node)
{
    if (const toml::node *column = entries.find("with"))
        item.hiddenWith = columnNamed(*column);
    takeLook(entries, item);
    entries.finish();
    add(std::move(item), node);
}

/** In a list, hides the column of each hidden field, and ties each object that stands above or below a field, within
 * its width, to the column: they are hidden together. */
void DefinitionReader::tieToColumns()
{
    for (Item &item : d.items)
        if (item.column >= 0 && &item == d.field(item.column) && !item.visible.expression)
            d.columns[size_t(item.column)].visible = std::exchange(item.visible.value, true);

    const auto isWithin = [](const Item &item, const Item &field) {
        return item.x.value >= field.x.value && item.x.value + item.width.value <= field.x.value + field.width.value;
    };
    for (bool visible : {true, false}) // visible ones first: a hidden column has the same x as the next one
        for (size_t column = 0; column < d.columns.size(); ++column)
            if (const Item *field = d.field(int(column)); field && d.columns[column].visible == visible)
                for (Item &item : d.items)
                    if (item.column < 0 && item.hiddenWith < 0 && item.band != "detail"_L1 && isWithin(item, *field))
                        item.hiddenWith = int(column);
}

void DefinitionReader::add(Item item, const toml::node &node)
{
    heightOf(item.band, node);
    if (item.name.isEmpty())
        item.name = u"obj_%1"_s.arg(d.items.size() + 1);
    if (d.item(item.name))
        fail(node.source(), u"there are two objects '%1'"_s.arg(item.name));
    d.items.push_back(std::move(item));
}

Definition DefinitionReader::read(const toml::table &file)
{
    Entries entries(*this, file);
    entries.take("style", d.style);
    entries.take("units", d.units);
    entries.take("rows_per_detail", d.rowsPerDetail);
    entries.take("font", d.font);
    entries.take("print", d.print);
    entries.take("args", d.arguments);
    if (const toml::node *select = entries.find("select"))
        addSelect(*select);

    const toml::node *summary = entries.find("summary");
    addBands(entries, summary);
    const auto each = [&](const toml::node *list, auto add) {
        if (list && !list->is_array())
            fail(list->source(), u"a list in [ ] is expected"_s);
        if (list)
            for (const toml::node &node : *list->as_array())
                add(node);
    };
    const toml::node *columns = entries.find("columns");
    each(columns, [&](const toml::node &node) { addColumn(node); });
    entries.take("groups", d.groups);
    auto column = d.columns.begin();
    each(columns, [&](const toml::node &node) { compute(node, *column++); });
    if (const toml::node *colors = entries.find("band_colors"))
        colorBands(*colors);
    column = d.columns.begin();
    int x = 1;
    each(columns, [&](const toml::node &node) { placeColumn(node, *column++, x); });
    each(entries.find("objects"), [&](const toml::node &node) { addObject(node); });
    each(summary, [&](const toml::node &node) { addSummary(node); });
    if (d.style == Definition::Grid)
        tieToColumns();

    d.key = columnsNamed(entries.find("key"));
    if (entries.take("update", d.update))
        d.key = d.update.key;
    entries.take("sort", d.sort);
    entries.take("filter", d.filter);
    d.sparse = columnsNamed(entries.find("sparse"));
    entries.finish();
    return std::move(d);
}
