#pragma once
#include "datawindow/definition.h"
#include <set>
#include <toml++/toml.h>

/** The words that stand for the values of an enumeration in a dataobject's file. */
template <class T> using Words = std::vector<std::pair<std::string_view, T>>;
template <class T> const Words<T> words;
template <>
inline const Words<Definition::Style> words<Definition::Style> = {
    {"grid", Definition::Grid}, {"form", Definition::Form}, {"crosstab", Definition::Crosstab}};
template <>
inline const Words<Definition::Units> words<Definition::Units> = {{"unit", Definition::Unit},
                                                                  {"pixel", Definition::Pixel},
                                                                  {"inch", Definition::Inch},
                                                                  {"cm", Definition::Centimetre}};
template <>
inline const Words<Edit::Style> words<Edit::Style> = {
    {"edit", Edit::Text}, {"ddlb", Edit::List}, {"dddw", Edit::Lookup}, {"checkbox", Edit::CheckBox}};
template <>
inline const Words<Qt::AlignmentFlag> words<Qt::AlignmentFlag> = {
    {"left", Qt::AlignLeft}, {"right", Qt::AlignRight}, {"center", Qt::AlignHCenter}, {"justify", Qt::AlignJustify}};
template <>
inline const Words<Item::Border> words<Item::Border> = {{"none", Item::NoBorder},
                                                        {"shadow", Item::Shadow},
                                                        {"box", Item::Box},
                                                        {"lowered", Item::Lowered},
                                                        {"raised", Item::Raised}};
template <>
inline const Words<Item::Pen> words<Item::Pen> = {{"solid", Item::Solid}, {"dash", Item::Dash}, {"dot", Item::Dot}};
enum class Orientation { Portrait, Landscape };
template <>
inline const Words<Orientation> words<Orientation> = {{"portrait", Orientation::Portrait},
                                                      {"landscape", Orientation::Landscape}};

/** Builds a Definition from a dataobject's file. At a mistake in the file, throws DefinitionError with the line. */
class DefinitionReader
{
public:
    explicit DefinitionReader(const QString &name) { d.name = name; }
    Definition read(const toml::table &file);
    [[noreturn]] static void fail(const toml::source_region &where, const QString &reason);

private:
    /** Reads the entries of a table. finish() refuses keys that no other function has asked for: they are misspelt. */
    class Entries
    {
    public:
        Entries(DefinitionReader &reader, const toml::node &node) : reader(reader), table(node.as_table())
        {
            if (!table)
                fail(node.source(), QStringLiteral("a table in { } is expected"));
        }
        const toml::node *find(std::string_view key)
        {
            asked.emplace(key);
            return table->get(key);
        }
        template <class T> bool take(std::string_view key, T &value)
        {
            const toml::node *node = find(key);
            if (node)
                reader.get(*node, value);
            return node;
        }
        template <class T> void need(std::string_view key, T &value)
        {
            if (!take(key, value))
                fail(table->source(), QStringLiteral("'%1' is missing").arg(QString::fromUtf8(key)));
        }
        void finish() const
        {
            for (const auto &[key, value] : *table)
                if (!asked.contains(key.str()))
                    fail(key.source(), QStringLiteral("unknown key '%1'").arg(QString::fromUtf8(key.str())));
        }

    private:
        DefinitionReader &reader;
        const toml::table *table;
        std::set<std::string, std::less<>> asked;
    };

    void get(const toml::node &node, QString &value);
    void get(const toml::node &node, int &value);
    void get(const toml::node &node, bool &value);
    void get(const toml::node &node, Value &value);
    template <class T>
    requires std::is_enum_v<T>
    void get(const toml::node &node, T &value)
    {
        QStringList known;
        for (const auto &[word, meaning] : words<T>) {
            known << QString::fromUtf8(word);
            if (node.value<std::string_view>() == word) {
                value = meaning;
                return;
            }
        }
        fail(node.source(), QStringLiteral("expected one of ") + known.join(QStringLiteral(", ")));
    }
    template <class T> void get(const toml::node &node, std::vector<T> &values)
    {
        if (!node.is_array())
            fail(node.source(), QStringLiteral("a list in [ ] is expected"));
        values.clear();
        for (const toml::node &element : *node.as_array())
            get(element, values.emplace_back());
    }
    template <class A, class B> void get(const toml::node &node, std::pair<A, B> &values)
    {
        const toml::array *pair = node.as_array();
        if (!pair || pair->size() != 2)
            fail(node.source(), QStringLiteral("two values in [ ] are expected"));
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
        entries.need("expr", property.expression);
        entries.finish();
        if ((property.expression.type() == DataType::Text) != std::is_same_v<T, QString>)
            fail(node.source(), QStringLiteral("the expression gives another kind of value"));
    }
    void get(const toml::node &node, Expression &expression);
    void get(const toml::node &node, std::vector<SortKey> &keys);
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
    void colorBands(const toml::node &node);
    void nameColumn(const toml::node &node, Column &column);
    void addColumn(const toml::node &node);
    void compute(const toml::node &node, Column &column);
    void placeColumn(const toml::node &node, Column &column, int &x);
    int heightOf(const QString &band, const toml::node &wantedBy) const;
    void addObject(const toml::node &node);
    void addSummary(const toml::node &node);
    void tieToColumns();
    Item newItem(const QString &band, const QString &name = {}, Item::Type type = Item::Text) const;
    void takeLook(Entries &entries, Item &item);
    bool takeContent(Entries &entries, Item &item);
    void addRest(Entries &entries, Item item, const toml::node &node);
    void add(Item item, const toml::node &node);

    Definition d;
};
