#include "datawindow/definitionreader.h"
#include <QRegularExpression>
#include <algorithm>

using namespace Qt::StringLiterals;

static DataType typeOf(const QString &text, const toml::source_region &where)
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
        DefinitionReader::fail(where, u"unknown type '%1'"_s.arg(text));
    return known->second;
}

void DefinitionReader::fail(const toml::source_region &where, const QString &reason)
{
    throw DefinitionError(u"%1:%2: %3"_s.arg(QString::fromUtf8(*where.path)).arg(where.begin.line).arg(reason));
}

void DefinitionReader::get(const toml::node &node, QString &value)
{
    if (!node.is_string())
        fail(node.source(), u"a text is expected"_s);
    value = QString::fromUtf8(**node.as_string());
}

void DefinitionReader::get(const toml::node &node, int &value)
{
    if (!node.is_integer())
        fail(node.source(), u"a whole number is expected"_s);
    value = int(**node.as_integer());
}

void DefinitionReader::get(const toml::node &node, bool &value)
{
    if (!node.is_boolean())
        fail(node.source(), u"true or false is expected"_s);
    value = **node.as_boolean();
}

void DefinitionReader::get(const toml::node &node, Value &value)
{
    if (node.is_string())
        value = QString::fromUtf8(**node.as_string());
    else if (node.is_number())
        value = Decimal::parse(QString::number(*node.value<double>(), 'g', 15));
    else
        fail(node.source(), u"a text or a number is expected"_s);
}

/** Calls work(), which compiles an expression of the node, and adds the line to the error if there is one. */
static void compile(const toml::node &node, const std::function<void()> &work)
{
    try {
        work();
    } catch (const ExpressionError &error) {
        DefinitionReader::fail(node.source(), QString::fromUtf8(error.what()));
    }
}

void DefinitionReader::get(const toml::node &node, Expression &expression)
{
    QString text;
    get(node, text);
    compile(node, [&] { expression = Expression(text, d); });
}

void DefinitionReader::get(const toml::node &node, std::vector<SortKey> &keys)
{
    QString text;
    get(node, text);
    compile(node, [&] { keys = sortKeys(text, d); });
}

void DefinitionReader::get(const toml::node &node, DataType &type)
{
    QString text;
    get(node, text);
    type = typeOf(text, node.source());
}

void DefinitionReader::get(const toml::node &node, Argument &argument)
{
    QString text;
    get(node, text);
    const qsizetype blank = text.indexOf(u' ');
    if (blank < 1)
        fail(node.source(), u"an argument is a name and a type, as in 'from datetime'"_s);
    argument = {text.first(blank), typeOf(text.sliced(blank + 1), node.source())};
}

void DefinitionReader::get(const toml::node &node, Edit &edit)
{
    Entries entries(*this, node);
    entries.take("style", edit.style);
    switch (edit.style) {
    case Edit::Text:
        break;
    case Edit::List:
        entries.need("values", edit.values);
        break;
    case Edit::Lookup:
        entries.need("dataobject", edit.dataobject);
        entries.need("data", edit.data);
        entries.need("display", edit.display);
        break;
    case Edit::CheckBox:
        edit.values.resize(2);
        entries.need("on", edit.values[0].first);
        entries.need("off", edit.values[1].first);
    }
    entries.finish();
}

void DefinitionReader::get(const toml::node &node, Font &font)
{
    Entries entries(*this, node);
    entries.take("face", font.face);
    entries.take("size", font.size);
    entries.take("bold", font.bold);
    entries.take("italic", font.italic);
    entries.finish();
}

void DefinitionReader::get(const toml::node &node, PrintSetup &print)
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

void DefinitionReader::get(const toml::node &node, Group &group)
{
    Entries entries(*this, node);
    group.columns = columnsNamed(entries.find("by"));
    entries.take("newpage", group.newPage);
    entries.finish();
}

void DefinitionReader::get(const toml::node &node, Update &update)
{
    Entries entries(*this, node);
    entries.take("table", update.table);
    update.key = columnsNamed(entries.find("key"));
    update.checked = columnsNamed(entries.find("checked"));
    entries.finish();
    if (update.table.isEmpty() || update.key.empty())
        fail(node.source(), u"an update needs a table and its key"_s);
}

int DefinitionReader::columnNamed(const toml::node &node)
{
    QString name;
    get(node, name);
    const int column = d.column(name);
    if (column < 0)
        fail(node.source(), u"there is no column '%1'"_s.arg(name));
    return column;
}

std::vector<int> DefinitionReader::columnsNamed(const toml::node *list)
{
    std::vector<int> columns;
    if (list && list->is_array())
        for (const toml::node &name : *list->as_array())
            columns.push_back(columnNamed(name));
    else if (list)
        columns.push_back(columnNamed(*list));
    return columns;
}
