#include "datawindow/definition.h"
#include <QFile>
#include <QHash>
#include <QRegularExpression>
#include <algorithm>
#include <set>
#include <toml++/toml.h>

using namespace Qt::StringLiterals;

namespace
{
QString toText(std::string_view text) { return QString::fromUtf8(text.data(), qsizetype(text.size())); }

[[noreturn]] void fail(const toml::source_region &where, const QString &reason)
{
    throw DefinitionError(u"%1:%2: %3"_s.arg(toText(*where.path)).arg(where.begin.line).arg(reason));
}

template <class T> using Words = std::vector<std::pair<std::string_view, T>>;
template <class T> const Words<T> words;
template <>
const Words<Definition::Style> words<Definition::Style> = {
    {"grid", Definition::Grid}, {"form", Definition::Form}, {"crosstab", Definition::Crosstab}};
template <>
const Words<Definition::Units> words<Definition::Units> = {
    {"pixel", Definition::Pixel}, {"pbu", Definition::Pbu}, {"inch", Definition::Inch}, {"cm", Definition::Centimetre}};
template <>
const Words<Edit::Style> words<Edit::Style> = {{"edit", Edit::Text},
                                               {"ddlb", Edit::List},
                                               {"dddw", Edit::Child},
                                               {"checkbox", Edit::CheckBox},
                                               {"mask", Edit::Mask}};
template <>
const Words<Qt::AlignmentFlag> words<Qt::AlignmentFlag> = {
    {"left", Qt::AlignLeft}, {"right", Qt::AlignRight}, {"center", Qt::AlignHCenter}, {"justify", Qt::AlignJustify}};
template <>
const Words<Item::Border> words<Item::Border> = {{"none", Item::NoBorder},
                                                 {"shadow", Item::Shadow},
                                                 {"box", Item::Box},
                                                 {"lowered", Item::Lowered},
                                                 {"raised", Item::Raised}};
template <>
const Words<Item::Pen> words<Item::Pen> = {{"solid", Item::Solid}, {"dash", Item::Dash}, {"dot", Item::Dot}};
enum class Orientation { Portrait, Landscape };
template <>
const Words<Orientation> words<Orientation> = {{"portrait", Orientation::Portrait},
                                               {"landscape", Orientation::Landscape}};

/** Where a band stands on the page: by kind, then by level. */
std::optional<std::pair<int, int>> placeOf(const QString &band)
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

DataType typeOf(const QString &text, const toml::source_region &where)
{
    static const QRegularExpression sized(u"^(char|decimal)\\((\\d+)\\)$"_s);
    if (const auto match = sized.match(text); match.hasMatch())
        return {match.captured(1) == "char"_L1 ? DataType::Text : DataType::Number, match.captured(2).toInt()};
    static const std::pair<QStringView, DataType> plain[] = {{u"char", {DataType::Text, 0}},
                                                             {u"long", {DataType::Number, 0}},
                                                             {u"number", {DataType::Number, -1}},
                                                             {u"date", {DataType::Date, 0}},
                                                             {u"datetime", {DataType::DateTime, 0}}};
    const auto known = std::ranges::find(plain, text, &std::pair<QStringView, DataType>::first);
    if (known == std::end(plain))
        fail(where, u"unknown type '%1'"_s.arg(text));
    return known->second;
}

/** Builds the definition from the file's tables, and names the line of whatever is wrong with one. */
class Reader
{
public:
    explicit Reader(const QString &name) { d.name = name; }
    Definition read(const toml::table &file);

private:
    /** Hands out the entries of a table; finish() complains about those that nobody asked for. */
    class Entries
    {
    public:
        Entries(Reader &reader, const toml::node &node) : reader(reader), table(node.as_table())
        {
            if (!table)
                fail(node.source(), u"a table in { } is expected"_s);
        }
        const toml::node *find(std::string_view key)
        {
            asked.insert(key);
            return table->get(key);
        }
        template <class T> bool take(std::string_view key, T &value)
        {
            const toml::node *node = find(key);
            if (node)
                reader.get(*node, value);
            return node;
        }
        void finish() const
        {
            for (const auto &[key, value] : *table)
                if (!asked.contains(key.str()))
                    fail(key.source(), u"unknown key '%1'"_s.arg(toText(key.str())));
        }
        const toml::source_region &where() const { return table->source(); }

    private:
        Reader &reader;
        const toml::table *table;
        std::set<std::string_view> asked;
    };

    void get(const toml::node &node, QString &value)
    {
        if (!node.is_string())
            fail(node.source(), u"a text is expected"_s);
        value = toText(**node.as_string());
    }
    void get(const toml::node &node, int &value)
    {
        if (!node.is_integer())
            fail(node.source(), u"a whole number is expected"_s);
        value = int(**node.as_integer());
    }
    void get(const toml::node &node, bool &value)
    {
        if (!node.is_boolean())
            fail(node.source(), u"true or false is expected"_s);
        value = **node.as_boolean();
    }
    void get(const toml::node &node, Value &value)
    {
        if (node.is_string())
            value = toText(**node.as_string());
        else if (node.is_number())
            value = Decimal::parse(QString::number(*node.value<double>(), 'g', 15));
        else
            fail(node.source(), u"a text or a number is expected"_s);
    }
    template <class T>
    requires std::is_enum_v<T>
    void get(const toml::node &node, T &value)
    {
        QStringList known;
        for (const auto &[word, meaning] : words<T>) {
            known << toText(word);
            if (node.value<std::string_view>() == word) {
                value = meaning;
                return;
            }
        }
        fail(node.source(), u"expected one of "_s + known.join(u", "_s));
    }
    template <class T> void get(const toml::node &node, std::vector<T> &values)
    {
        if (!node.is_array())
            fail(node.source(), u"a list in [ ] is expected"_s);
        values.clear();
        for (const toml::node &element : *node.as_array())
            get(element, values.emplace_back());
    }
    template <class A, class B> void get(const toml::node &node, std::pair<A, B> &values)
    {
        const toml::array *pair = node.as_array();
        if (!pair || pair->size() != 2)
            fail(node.source(), u"two values in [ ] are expected"_s);
        get((*pair)[0], values.first);
        get((*pair)[1], values.second);
    }
    template <class T> void get(const toml::node &node, Property<T> &property)
    {
        property.expression = {};
        if (!node.is_table())
            return get(node, property.value);
        Entries entries(*this, node);
        entries.take("value", property.value);
        entries.take("expr", property.expression);
        entries.finish();
    }
    void get(const toml::node &node, Expression &expression)
    {
        compile<Expression>(node, expression, [](auto &text, auto &d) { return Expression(text, d); });
    }
    void get(const toml::node &node, std::vector<SortKey> &keys) { compile(node, keys, sortKeys); }
    template <class T> void compile(const toml::node &, T &, T (*)(const QString &, const Definition &));
    void get(const toml::node &node, DataType &type);
    void get(const toml::node &node, Argument &argument);
    void get(const toml::node &node, Edit &edit);
    void get(const toml::node &node, Font &font);
    void get(const toml::node &node, PrintSetup &print);
    void get(const toml::node &node, Group &group);
    void get(const toml::node &node, Update &update);
    int columnNamed(const toml::node &node);
    std::vector<int> columnsNamed(const toml::node *list);

    void addSelect(const toml::node &node);
    void addBands(Entries &file, bool hasSummary);
    void addColumn(const toml::node &node);
    void placeColumn(const toml::node &node, Column &column, int &x);
    void addObject(const toml::node &node);
    void addSummary(const toml::node &node);
    Item newItem(const QString &band, const QString &name = {}, Item::Type type = Item::Text) const;
    void takeLook(Entries &entries, Item &item);
    bool takeContent(Entries &entries, Item &item);
    void add(Item item, const toml::source_region &where);

    Definition d;
};

/** Names the line of whatever is wrong with an expression. */
template <class T>
void Reader::compile(const toml::node &node, T &result, T (*compiled)(const QString &, const Definition &))
{
    QString text;
    get(node, text);
    try {
        result = compiled(text, d);
    } catch (const ExpressionError &error) {
        fail(node.source(), QString::fromUtf8(error.what()));
    }
}

void Reader::get(const toml::node &node, DataType &type)
{
    QString text;
    get(node, text);
    type = typeOf(text, node.source());
}

void Reader::get(const toml::node &node, Argument &argument)
{
    QString text;
    get(node, text);
    const qsizetype blank = text.indexOf(u' ');
    if (blank < 1)
        fail(node.source(), u"an argument is a name and a type, as in 'from datetime'"_s);
    argument = {text.first(blank), typeOf(text.sliced(blank + 1), node.source())};
}

void Reader::get(const toml::node &node, Edit &edit)
{
    Entries entries(*this, node);
    entries.take("style", edit.style);
    switch (edit.style) {
    case Edit::Text:
        break;
    case Edit::List:
        entries.take("values", edit.values);
        break;
    case Edit::Child:
        entries.take("dataobject", edit.dataobject);
        entries.take("data", edit.data);
        entries.take("display", edit.display);
        break;
    case Edit::CheckBox:
        edit.values.resize(2);
        entries.take("on", edit.values[0].first);
        entries.take("off", edit.values[1].first);
        break;
    case Edit::Mask:
        entries.take("mask", edit.mask);
    }
    entries.finish();
}

void Reader::get(const toml::node &node, Font &font)
{
    Entries entries(*this, node);
    entries.take("face", font.face);
    entries.take("size", font.size);
    entries.take("bold", font.bold);
    entries.take("italic", font.italic);
    entries.finish();
}

void Reader::get(const toml::node &node, PrintSetup &print)
{
    Entries entries(*this, node);
    Orientation orientation = Orientation::Portrait;
    std::vector<int> margins = {print.left, print.right, print.top, print.bottom};
    entries.take("paper", print.paper);
    entries.take("orientation", orientation);
    if (entries.take("margins", margins) && margins.size() != 4)
        fail(node.source(), u"margins are left, right, top and bottom"_s);
    entries.finish();
    print = {print.paper, orientation == Orientation::Landscape, margins[0], margins[1], margins[2], margins[3]};
}

void Reader::get(const toml::node &node, Group &group)
{
    Entries entries(*this, node);
    group.columns = columnsNamed(entries.find("by"));
    entries.take("newpage", group.newPage);
    entries.finish();
}

void Reader::get(const toml::node &node, Update &update)
{
    Entries entries(*this, node);
    QString table;
    entries.take("table", table);
    update.key = columnsNamed(entries.find("key"));
    entries.finish();
    if (table.isEmpty() || update.key.empty())
        fail(node.source(), u"an update needs a table and its key"_s);

    QStringList names, assigned, same;
    for (size_t i = 0; i < d.columns.size(); ++i) {
        const Column &column = d.columns[i];
        if (!column.isStored || column.expression)
            continue;
        update.columns.push_back(int(i));
        names << column.name;
        assigned << column.name + " = ?"_L1;
        // Compared as the program reads them: numbers to 15 digits, moments to the second.
        const bool isKey = std::ranges::count(update.key, int(i));
        same << (isKey                                  ? u"%1 = ?"_s
                 : column.type.kind == DataType::Text   ? u"%1 IS ?"_s
                 : column.type.kind == DataType::Number ? u"round(%1, 9) IS round(?, 9)"_s
                                                        : u"datetime(%1) IS datetime(?)"_s)
                    .arg(column.name);
    }
    const QString where = " WHERE "_L1 + same.join(" AND "_L1);
    const QString marks = QStringList(names.size(), u"?"_s).join(u", ");
    update.insert = u"INSERT INTO %1 (%2) VALUES (%3)"_s.arg(table, names.join(u", "), marks);
    update.change = "UPDATE "_L1 + table + " SET "_L1 + assigned.join(u", ") + where;
    update.remove = "DELETE FROM "_L1 + table + where;
}

int Reader::columnNamed(const toml::node &node)
{
    QString name;
    get(node, name);
    const int column = d.column(name);
    if (column < 0)
        fail(node.source(), u"there is no column '%1'"_s.arg(name));
    return column;
}

std::vector<int> Reader::columnsNamed(const toml::node *list)
{
    std::vector<int> columns;
    if (list && list->is_array())
        for (const toml::node &name : *list->as_array())
            columns.push_back(columnNamed(name));
    else if (list)
        columns.push_back(columnNamed(*list));
    return columns;
}

void Reader::addSelect(const toml::node &node)
{
    QString text;
    get(node, text);
    static const QRegularExpression argument(u"'[^']*'|:(\\w+)"_s); // what stands in quotes is no argument
    qsizetype done = 0;
    for (const auto &match : argument.globalMatch(text)) {
        if (!match.hasCaptured(1))
            continue;
        const auto found = std::ranges::find(d.arguments, match.captured(1), &Argument::name);
        if (found == d.arguments.end())
            fail(node.source(), u"there is no argument '%1'"_s.arg(match.captured(1)));
        d.places.push_back(int(found - d.arguments.begin()));
        d.select += text.sliced(done, match.capturedStart() - done) + u'?';
        done = match.capturedEnd();
    }
    d.select += text.sliced(done);
}

void Reader::addBands(Entries &file, bool hasSummary)
{
    if (const toml::node *heights = file.find("heights")) {
        if (!heights->is_table())
            fail(heights->source(), u"a table in { } is expected"_s);
        for (const auto &[key, height] : *heights->as_table()) {
            Band &band = d.bands.emplace_back();
            band.name = toText(key.str());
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
    if (const toml::node *colors = file.find("band_colors")) {
        Entries entries(*this, *colors);
        for (Band &band : d.bands)
            entries.take(band.name.toStdString(), band.color);
        entries.finish();
    }
}

Item Reader::newItem(const QString &band, const QString &name, Item::Type type) const
{
    Item item;
    item.type = type;
    item.name = name;
    item.band = band;
    item.font = d.font;
    return item;
}

/** What every object may say about how it looks. */
void Reader::takeLook(Entries &entries, Item &item)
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

/** Its name and type, which the expressions of all columns may use. */
void Reader::addColumn(const toml::node &node)
{
    const toml::table *entries = node.as_table();
    const toml::node *name = entries ? entries->get("name") : nullptr;
    Column column;
    if (name)
        get(*name, column.name);
    if (column.name.isEmpty() || d.column(column.name) >= 0)
        fail(node.source(), u"a column needs a name of its own"_s);
    if (const toml::node *type = entries->get("type"))
        get(*type, column.type);
    d.columns.push_back(column);
}

/** The rest of a column; in a plain list also its field and its heading. */
void Reader::placeColumn(const toml::node &node, Column &column, int &x)
{
    Entries entries(*this, node);
    entries.find("name");
    entries.find("type");
    entries.take("initial", column.initial);
    entries.take("edit", column.edit);
    entries.take("tab", column.tab);
    entries.take("protect", column.isProtected);
    entries.take("stored", column.isStored);
    if (entries.take("expr", column.expression))
        column.type.kind = column.expression.type();

    Item field = newItem(u"detail"_s, column.name, column.expression ? Item::Compute : Item::Column);
    if (entries.take("width", field.width)) {
        field.column = int(&column - d.columns.data());
        field.expression = column.expression;
        field.valueType = column.type;
        field.x = x;
        field.y = 1;
        field.height = d.band(u"detail")->height - 2;
        if (column.type.kind == DataType::Number)
            field.align = Qt::AlignRight;
        Item heading = newItem(u"header"_s, column.name + "_t"_L1);
        heading.column = field.column;
        heading.x = field.x;
        heading.y = 1;
        heading.width = field.width;
        heading.height = d.band(u"header")->height - 2;
        heading.align = Qt::AlignHCenter;
        heading.text = column.name;
        entries.take("heading", heading.text);
        takeLook(entries, field);
        heading.visible = field.visible;
        if (field.visible.value)
            x += field.width.value + 1;
        add(heading, node.source());
        add(field, node.source());
    }
    entries.finish();
}

bool Reader::takeContent(Entries &entries, Item &item)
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

void Reader::addObject(const toml::node &node)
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
        if (!entries.take("at", position) || !entries.take("size", size))
            fail(node.source(), u"an object needs at = [x, y] and size = [width, height]"_s);
        std::tie(item.x, item.y) = position;
        std::tie(item.width, item.height) = size;
    }
    takeLook(entries, item);
    entries.finish();
    add(item, node.source());
}

/** A total below a column of a plain list. */
void Reader::addSummary(const toml::node &node)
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
    item.height = d.band(u"summary")->height - 2;
    item.align = field->align;
    item.format = field->format;
    item.visible = field->visible;
    entries.take("name", item.name);
    if (!takeContent(entries, item))
        fail(node.source(), u"a total needs text or expr"_s);
    takeLook(entries, item);
    entries.finish();
    add(item, node.source());
}

void Reader::add(Item item, const toml::source_region &where)
{
    if (!d.band(item.band))
        fail(where, u"the band '%1' has no height"_s.arg(item.band));
    if (item.name.isEmpty())
        item.name = u"obj_%1"_s.arg(d.items.size() + 1);
    if (d.item(item.name))
        fail(where, u"there are two objects '%1'"_s.arg(item.name));
    d.items.push_back(std::move(item));
}

Definition Reader::read(const toml::table &file)
{
    Entries entries(*this, file);
    entries.take("style", d.style);
    entries.take("units", d.units);
    entries.take("readonly", d.readOnly);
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
    int x = 1;
    size_t column = 0;
    each(columns, [&](const toml::node &node) { placeColumn(node, d.columns[column++], x); });
    each(entries.find("objects"), [&](const toml::node &node) { addObject(node); });
    each(summary, [&](const toml::node &node) { addSummary(node); });

    entries.take("update", d.update);
    entries.take("sort", d.sort);
    entries.take("filter", d.filter);
    d.sparse = columnsNamed(entries.find("sparse"));
    entries.finish();
    return std::move(d);
}
} // namespace

Definition Definition::load(const QString &name)
{
    static QHash<QString, Definition> known;
    if (const auto definition = known.constFind(name); definition != known.cend())
        return *definition;
    QFile file(u":/dataobjects/%1.toml"_s.arg(name));
    if (!file.open(QIODevice::ReadOnly))
        throw DefinitionError(u"there is no dataobject '%1'"_s.arg(name));
    return *known.insert(name, parse(file.readAll(), name));
}

Definition Definition::parse(const QByteArray &text, const QString &name)
{
    const std::string file = name.toStdString() + ".toml";
    try {
        return Reader(name).read(toml::parse(std::string_view(text.data(), size_t(text.size())), file));
    } catch (const toml::parse_error &error) {
        fail(error.source(), toText(error.description()));
    }
}

int Definition::column(QStringView name) const
{
    for (size_t i = 0; i < columns.size(); ++i)
        if (columns[i].name == name)
            return int(i);
    return -1;
}

const Item *Definition::field(int column) const
{
    const auto found = std::ranges::find_if(
        items, [column](const Item &item) { return item.column == column && item.band == "detail"_L1; });
    return found == items.end() ? nullptr : &*found;
}

const Band *Definition::band(QStringView name) const
{
    const auto found = std::ranges::find(bands, name, &Band::name);
    return found == bands.end() ? nullptr : &*found;
}

const Item *Definition::item(QStringView name) const
{
    const auto found = std::ranges::find(items, name, &Item::name);
    return found == items.end() ? nullptr : &*found;
}
