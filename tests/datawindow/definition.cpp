#include "datawindow/datastore.h"
#include "support/fixture.h"

static const QByteArray balances = R"toml(
select = "SELECT khmc, flag, 0, 12.5 FROM clientml WHERE flag = :flag AND khmc <> ':flag' ORDER BY khmc"
args = ["flag char(20)"]
columns = [
  { name = "khmc", type = "char(100)", heading = "客户名称", width = 140 },
  { name = "flag", type = "char(20)", heading = "类别", width = 60, edit = { style = "ddlb", values = [["C", "客户"]] } },
  { name = "cb", type = "decimal(2)", heading = "成本", width = 80, visible = false, color = { expr = "if(rest < 0, 255, 0)" } },
  { name = "rest", expr = "ready_money - cb" },
  { name = "ready_money", type = "decimal(2)", heading = "应收余额", width = 90, format = "#,##0.00" },
]
summary = [{ under = "ready_money", name = "total", expr = "sum(ready_money for all)", color = 255 }]
)toml";

TEST(DefinitionTest, PlacesListsFromTheirColumns)
{
    const Definition list = Definition::parse(balances, u"dw"_s);
    const Item *total = list.item(u"total");
    ASSERT_TRUE(total);
    EXPECT_EQ(total->x.value, 203); // the hidden column takes no room
    EXPECT_EQ(total->width.value, 90);
    EXPECT_EQ(total->align.value, Qt::AlignRight);
    EXPECT_EQ(list.item(u"ready_money_t")->text.value, u"应收余额");
}

TEST(DefinitionTest, WhatBelongsToAColumnIsHiddenWithIt)
{
    DataStore store;
    store.setDefinition(Definition::parse(R"toml(
columns = [
  { name = "khmc", type = "char",   width = 100 },
  { name = "cost", type = "number", width = 80 },
  { name = "rest", type = "number", width = 80, visible = false },
  { name = "je",   type = "number", width = 80 },
  { name = "memo", type = "char" },
]
objects = [
  { column = "memo", visible = false,                       at = [300, 1], size = [80, 9] },
  { in = "header",  name = "title",  text = "",             at = [310, 1], size = [70, 9] },
  { in = "header",  name = "above",  text = "",             at = [110, 1], size = [70, 9] },
  { in = "header",  name = "beyond", text = "",             at = [110, 1], size = [80, 9] },
  { in = "summary", name = "below",  expr = "max(cost)",    at = [102, 1], size = [80, 9] },
]
summary = [
  { under = "khmc", name = "worth", expr = "sum(cost)", with = "cost" },
  { under = "cost", name = "total", expr = "sum(cost)" },
]
)toml",
                                          u"dw"_s));
    const auto shown = [&store] {
        QStringList names;
        for (const Item &item : store.definition().items)
            if (store.definition().isShown(item))
                names << item.name;
        return names.join(u' ');
    };
    const QString all = u"khmc_t khmc cost_t cost je_t je above beyond below worth total"_s;
    EXPECT_EQ(shown(), all);
    store.setColumnVisible(u"cost"_s, false);
    EXPECT_EQ(shown(), u"khmc_t khmc je_t je beyond");
    store.setColumnVisible(u"khmc"_s, false);
    store.setColumnVisible(u"cost"_s, true);
    EXPECT_EQ(shown(), u"cost_t cost je_t je above beyond below total");
    store.setColumnVisible(u"khmc"_s, true);
    EXPECT_EQ(shown(), all);
    store.setColumnVisible(u"memo"_s, true);
    EXPECT_EQ(shown(), u"khmc_t khmc cost_t cost je_t je memo title above beyond below worth total");
}

TEST(DefinitionTest, ABandHasItsColourInPlainLists)
{
    DataStore store;
    store.setDefinition(Definition::parse(R"toml(
band_colors = { header = 0xeeeeee, detail = { value = 0xffffff, expr = "if(khmc = '甲', 65280, 255)" } }
columns = [{ name = "khmc", type = "char", width = 90 }]
)toml",
                                          u"dw"_s));
    store.setRows({{u"甲"}, {u"乙"}});
    EXPECT_EQ(store.headerData(0, Qt::Horizontal, Qt::BackgroundRole).value<QColor>(), QColor(0xee, 0xee, 0xee));
    EXPECT_EQ(store.index(0, 0).data(Qt::BackgroundRole).value<QColor>(), QColor(Qt::green));
    EXPECT_EQ(store.index(1, 0).data(Qt::BackgroundRole).value<QColor>(), QColor(Qt::red));
}

TEST(DefinitionTest, AnExpressionCountsAlignments)
{
    DataStore store;
    store.setDefinition(Definition::parse(
        "columns = [{ name = 'n', type = 'long', width = 90, align = { value = 'center', expr = 'n' } }]", u"dw"_s));
    const std::pair<Value, Qt::AlignmentFlag> expected[] = {
        {{}, Qt::AlignHCenter}, {-1, Qt::AlignLeft},   {0, Qt::AlignLeft}, {1, Qt::AlignRight},
        {2, Qt::AlignHCenter},  {3, Qt::AlignJustify}, {4, Qt::AlignLeft}};
    for (const auto &[code, alignment] : expected) {
        store.setRows({{code}});
        EXPECT_EQ(store.index(0, 0).data(Qt::TextAlignmentRole).toInt(), alignment | Qt::AlignVCenter);
    }
}

TEST(DefinitionTest, NamesTheLineOfAMistake)
{
    const std::pair<const char *, QString> mistakes[] = {
        {"style = 'grid'\nstyle", u"dw.toml:2: "_s},
        {"\nstyle = 'gird'", u"dw.toml:2: expected one of grid, form, crosstab"_s},
        {"\nstile = 'grid'", u"dw.toml:2: unknown key 'stile'"_s},
        {"columns = [\n{ name = 'a', type = 'text' }]", u"dw.toml:2: unknown type 'text'"_s},
        {"columns = [\n{ name = 'a' },\n{ name = 'a' }]", u"dw.toml:3: a column needs a name of its own"_s},
        {"objects = [\n{ column = 'a' }]", u"dw.toml:2: there is no column 'a'"_s},
        {"objects = [\n{ in = 'footer', line = [0, 0, 9, 0] }]", u"dw.toml:2: the band 'footer' has no height"_s},
        {"columns = [\n{ name = 'a', width = 9, color = { expr = 'b + 1' } }]", u"dw.toml:2: there is no column 'b'"_s},
        {"heights = { header = 9 }\ncolumns = [{ name = 'a', width = 9 }]",
         u"dw.toml:2: the band 'detail' has no height"_s},
        {"columns = [\n{ name = 'a', expr = 'a + 1' }]", u"dw.toml:2: there is no column 'a'"_s},
        {"columns = [\n{ name = 'a', edit = { style = 'ddlb' } }]", u"dw.toml:2: 'values' is missing"_s},
        {"columns = [\n{ name = 'a', initial = 5 }]", u"dw.toml:2: 'initial' is another kind of value"_s},
        {"columns = [\n{ name = 'a', width = 9, color = { expr = 'a' } }]",
         u"dw.toml:2: the expression gives another kind of value"_s},
        {"\nsort = 'a D'", u"dw.toml:2: there is no column 'a'"_s},
        {"\nselect = 'SELECT :a'", u"dw.toml:2: there is no argument 'a'"_s},
    };
    for (const auto &[text, expected] : mistakes) {
        try {
            Definition::parse(text, u"dw"_s);
            ADD_FAILURE() << text;
        } catch (const DefinitionError &error) {
            EXPECT_TRUE(QString::fromUtf8(error.what()).startsWith(expected)) << error.what();
        }
    }
}
