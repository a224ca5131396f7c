#include "datawindow/describe.h"
#include "datawindow/datastore.h"
#include "support/fixture.h"

TEST(DescribeTest, AnswersByPath)
{
    DataStore store;
    store.setDefinition(Definition::parse(R"toml(
heights = { header = 20, "header.1" = 18, detail = 19, "trailer.1" = 17 }
font = { face = "宋体", size = 10 }
columns = [
  { name = "khmc", type = "char(60)", heading = "客户", width = 140, color = { value = 5, expr = "if(je < 0, 255, 0)" } },
  { name = "flag", type = "char(1)", width = 60, edit = { style = "ddlb", values = [["C", "客户"]] } },
  { name = "je", type = "decimal(2)", width = 80 },
]
groups = [{ by = "khmc" }]
sparse = ["khmc"]
objects = [
  { in = "trailer.1", name = "total", expr = "sum(je for group 1) + 1", at = [1, 2], size = [3, 4], font = { bold = true } },
  { in = "trailer.1", name = "label", expr = "khmc + ':'", at = [5, 2], size = [3, 4] },
  { in = "header", name = "l", line = [0, 9, 70, 9], pen = "dot" },
])toml",
                                          u"dw"_s));
    const std::pair<const char16_t *, const char16_t *> answers[] = {
        {u"DataWindow.Processing ", u"1"},
        {u"datawindow.bands", u"header\theader.1\tdetail\ttrailer.1"},
        {u"datawindow.objects", u"khmc_t\tkhmc\tflag_t\tflag\tje_t\tje\ttotal\tlabel\tl"},
        {u"datawindow.trailer.1.height", u"17"},
        {u"datawindow.header[1].height", u"!"},
        {u"datawindow.detail.color", u"536870912"},
        {u"datawindow.sparse", u"khmc"},
        {u"datawindow.nothing", u"!"},
        {u"KHMC.Color", u"5\tif(je < 0, 255, 0)"},
        {u"khmc.font.height", u"-10"},
        {u"khmc.coltype", u"char(60)"},
        {u"khmc_t.coltype", u"!"},
        {u"khmc_t.text", u"客户"},
        {u"je.alignment", u"1"},
        {u"flag.edit.codetable", u"yes"},
        {u"total.coltype", u"number"},
        {u"label.coltype", u"char"},
        {u"total.font.weight", u"700"},
        {u"l.x2", u"70"},
        {u"l.pen.style", u"2"},
        {u"l.tag", u"?"},
        {u"nobody.x", u"!"},
        {u"Evaluate('sum(je for all)', 0)", u"0"}, // no rows yet
        {u"Evaluate('if(je < 0, \"a\", \"b\")', 2)", u"b"},
        {u"Evaluate('LookUpDisplay(flag) ', 1)", u"客户"},
        {u"Evaluate('total', 0)", u"4.5"},
        {u"Evaluate('nothing', 1)", u"!"},
    };
    for (const auto &[path, expected] : answers) {
        EXPECT_EQ(describe(store, QString::fromUtf16(path)), expected) << QString::fromUtf16(path).toStdString();
        if (QStringView(path).endsWith(u"all)', 0)"))
            for (const auto &[flag, je] : {std::pair(u"C", u"1.5"), {u"S", u"2"}}) {
                const int row = store.insertRow();
                store.setItem(row, u"flag"_s, flag);
                store.setItem(row, u"je"_s, Decimal::parse(je));
            }
    }
}
