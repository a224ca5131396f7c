#include "datawindow/datastore.h"
#include "support/fixture.h"

struct DataStoreTest : ProgramTest {
    DataStoreTest()
    {
        Transaction filling;
        for (const auto &[khmc, flag] :
             {std::pair(u"甲", u"客户"), {u"乙", u"客户"}, {u"丙", u"供货商"}, {u"丁", u"客户"}})
            SQLCA.execute(u"INSERT INTO clientml (khmc, flag) VALUES (?, ?)"_s, khmc, flag);
        SQLCA.execute(u"INSERT INTO ware_stock (bh, idbh, types, rq, spmc, jhsl, spjj, ysje) VALUES "
                      "('1', 1, '进货', '2024-03-07', '笔', 1, 0.1 + 0.2, 3), "
                      "('1', 2, '进货', '2024-03-07 12:00:00.000', '纸', 1, 0.1 + 0.2, 3)"_s);
        filling.commit();
        parties.setDefinition(Definition::parse(R"toml(
select = "SELECT id, khmc, flag, tel FROM clientml WHERE flag <> :flag ORDER BY id"
args = ["flag char(20)"]
update = { table = "clientml", key = "id" }
columns = [
  { name = "id", type = "long" }, { name = "khmc", type = "char(100)" },
  { name = "flag", type = "char(20)", initial = "客户" }, { name = "tel", type = "char(50)" }
])toml",
                                                u"dw"_s));
        parties.retrieve({u""_s});
    }
    QStringList names(const DataStore &store)
    {
        QStringList names;
        for (int row = 0; row < store.rowCount(); ++row)
            names << store.text(row, u"khmc"_s);
        return names;
    }
    QStringList storedNames() { return SQLCA.selectTexts(u"SELECT khmc FROM clientml ORDER BY id"_s); }
    void save(DataStore &store)
    {
        Transaction saving;
        store.update();
        saving.commit();
        store.resetUpdate();
    }
    DataStore parties;
};

TEST_F(DataStoreTest, StoresWhatChanged)
{
    const int added = parties.insertRow();
    EXPECT_FALSE(parties.isChanged()); // nobody has written into it yet
    parties.setItem(added, u"khmc"_s, u"O'Neil"_s);
    parties.setItem(0, u"khmc"_s, u"甲乙"_s);
    parties.deleteRow(1);
    parties.filter(u"flag = '供货商'"_s); // hides rows that are still to be stored
    EXPECT_TRUE(parties.isChanged());
    save(parties);
    EXPECT_FALSE(parties.isChanged());
    EXPECT_EQ(storedNames(), QStringList({u"甲乙"_s, u"丙"_s, u"丁"_s, u"O'Neil"_s}));

    parties.filter({}); // the new row has got its id
    parties.setItem(parties.find(u"khmc = 'O~'Neil'"_s), u"khmc"_s, u"戊"_s);
    save(parties);
    EXPECT_EQ(storedNames().last(), u"戊");
    EXPECT_EQ(SQLCA.selectValue<QString>(u"SELECT flag FROM clientml WHERE khmc = '戊'"_s), u"客户");
}

TEST_F(DataStoreTest, ANewRowIsUntouchedWhileNothingElseStandsInItThanAtItsBeginning)
{
    DataStore lines;
    lines.setDefinition(Definition::parse(R"toml(
columns = [
  { name = "spmc", type = "char(100)", tab = 1 }, { name = "sl", type = "number", tab = 2, initial = 1 },
  { name = "product", type = "char(100)" }
])toml",
                                          u"dw"_s));
    const struct {
        const char *column;
        Value value;
        bool untouched;
    } steps[] = {
        {"sl", 2, false},       {"sl", 1, true},     {"sl", {}, true},
        {"spmc", u"茶", false}, {"spmc", u"", true}, {"product", u"茶", true}, // can't be typed in
    };
    const int row = lines.insertRow();
    for (const auto &[column, value, untouched] : steps) {
        lines.setItem(row, QLatin1String(column), value);
        EXPECT_EQ(lines.isUntouched(row), untouched) << column << value.text().toStdString();
        EXPECT_EQ(lines.isChanged(), !untouched);
    }
}

TEST_F(DataStoreTest, AFailedSaveCanBeRepeated)
{
    parties.setItem(parties.insertRow(), u"khmc"_s, u"戊"_s);
    parties.setItem(parties.insertRow(), u"khmc"_s, u"甲"_s); // a name that exists
    EXPECT_THROW(save(parties), SqlError);
    EXPECT_EQ(storedNames().size(), 4);
    parties.setItem(5, u"khmc"_s, u"己"_s);
    save(parties);
    EXPECT_EQ(storedNames().mid(4), QStringList({u"戊"_s, u"己"_s}));
}

TEST_F(DataStoreTest, NoticesWhatAnotherProgramDid)
{
    DataStore changed[3];
    for (DataStore &store : changed) {
        store.setDefinition(parties.definition());
        store.retrieve({u""_s});
    }
    changed[0].setItem(0, u"tel"_s, u"119"_s);
    changed[1].setItem(1, u"tel"_s, u"119"_s);
    changed[2].deleteRow(0);
    sql(u"UPDATE clientml SET tel = '110' WHERE khmc = '甲'"_s);
    sql(u"DELETE FROM clientml WHERE khmc = '乙'"_s);
    for (DataStore &store : changed)
        EXPECT_THROW(save(store), SqlError);
    EXPECT_EQ(storedNames(), QStringList({u"甲"_s, u"丙"_s, u"丁"_s}));
}

TEST_F(DataStoreTest, ASaveIsRefusedOnlyWhereWhatItChecksHasChangedMeanwhile)
{
    const QByteArray list = R"toml(
select = "SELECT id, khmc, tel, fax FROM clientml ORDER BY id"
update = { table = "clientml", key = "id"%1 }
columns = [
  { name = "id", type = "long" }, { name = "khmc", type = "char(100)" },
  { name = "tel", type = "char(50)" }, { name = "fax", type = "char(50)" }
])toml";
    // The column that the operator changes (null: he deletes the row), the one that somebody else changes meanwhile,
    // and the stored values of tel and fax in the end.
    const struct {
        const char *checked;
        const char16_t *mine, *theirs, *left;
    } cases[] = {
        {"", u"tel", u"fax", u"0 2"}, // refused
        {"", nullptr, u"fax", u"0 2"},
        {R"(, checked = ["fax"])", u"tel", u"fax", u"0 2"},
        {R"(, checked = ["khmc"])", u"tel", u"fax", u"1 2"},
        {R"(, checked = ["khmc"])", u"tel", u"tel", u"1 0"},
        {R"(, checked = ["khmc"])", nullptr, u"fax", u""},
    };
    for (const auto &[checked, mine, theirs, left] : cases) {
        SCOPED_TRACE(QString::fromUtf16(left).toStdString() + checked);
        sql(u"INSERT OR REPLACE INTO clientml (id, khmc, tel, fax) VALUES (1, '甲', '0', '0')"_s);
        DataStore store;
        store.setDefinition(Definition::parse(QByteArray(list).replace("%1", checked), u"dw"_s));
        store.retrieve();
        if (mine)
            store.setItem(0, QString::fromUtf16(mine), u"1"_s);
        else
            store.deleteRow(0);
        sql(u"UPDATE clientml SET %1 = '2' WHERE id = 1"_s.arg(QStringView(theirs)));
        try {
            save(store);
        } catch (const StaleData &) {
        }
        EXPECT_EQ(SQLCA.selectTexts(u"SELECT tel || ' ' || fax FROM clientml WHERE id = 1"_s).value(0),
                  QString::fromUtf16(left));
    }
}

TEST_F(DataStoreTest, StoresLinesWhoseNumbersMove)
{
    DataStore lines;
    lines.setDefinition(Definition::parse(R"toml(
select = "SELECT bh, idbh, rq, spmc, spjj FROM ware_stock ORDER BY idbh"
update = { table = "ware_stock", key = ["bh", "idbh"] }
columns = [
  { name = "bh", type = "char(20)" }, { name = "idbh", type = "long" }, { name = "rq", type = "datetime" },
  { name = "spmc", type = "char(100)" }, { name = "spjj", type = "decimal(2)" }
])toml",
                                          u"dw"_s));
    lines.retrieve();
    lines.deleteRow(0);
    lines.setItem(0, u"idbh"_s, 1);
    save(lines);
    lines.deleteRow(0);
    save(lines);
    EXPECT_EQ(SQLCA.selectValue<int>(u"SELECT COUNT(*) FROM ware_stock"_s), 0);
}

TEST_F(DataStoreTest, GroupsRowsAndShowsTheReportsInside)
{
    DataStore report;
    report.setDefinition(Definition::parse(R"toml(
heights = { "header.1" = 20, detail = 20, "trailer.1" = 20, "header.2" = 20 }
select = "SELECT flag, khmc, length(khmc) AS len FROM clientml ORDER BY flag, khmc"
columns = [{ name = "flag", type = "char(20)" }, { name = "khmc", type = "char(100)" }, { name = "len", type = "long" }]
groups = [{ by = "flag" }, { by = "len" }]
sparse = ["flag", "len"]
objects = [
  { column = "len", at = [0, 0], size = [9, 9] },
  { in = "trailer.1", name = "last", column = "len", at = [0, 0], size = [9, 9] },
  { name = "parties", report = "dw_gysml_find", args = ["khmc + '%'"], at = [0, 0], size = [9, 9] },
])toml",
                                           u"dw"_s));
    report.retrieve(); // 丙 is a supplier; 丁, 乙 and 甲 are customers
    EXPECT_EQ(report.groupStarts(0), std::vector({0}));
    EXPECT_EQ(report.groupStarts(1), std::vector({0, 1}));
    EXPECT_EQ(report.groupStarts(2), std::vector({0, 1}));
    EXPECT_EQ(report.evaluate(u"count(khmc for group 1)"_s, 2), Value(3));

    const Item &len = *report.definition().item(u"len");
    EXPECT_EQ(report.shownText(2, len), QString());
    EXPECT_EQ(report.shownText(2, *report.definition().item(u"last")), u"1"_s);
    report.setPage(2, 2, 2); // row 2 is the first on its page, and shows its value again
    EXPECT_EQ(report.shownText(2, len), u"1"_s);

    report.setItem(2, u"len"_s, 9);
    EXPECT_EQ(report.groupStarts(2), std::vector({0, 1, 2, 3}));
    QStringList shown;
    for (int row = 0; row < report.rowCount(); ++row)
        shown << report.shownText(row, len);
    EXPECT_EQ(shown, QStringList({u"1"_s, u"1"_s, u"9"_s, u"1"_s}));

    const DataStore &inside = report.nested(1, *report.definition().item(u"parties"));
    EXPECT_EQ(names(inside), QStringList({report.text(1, u"khmc"_s)}));
}

TEST(SparseTest, AColumnMayBeComputed)
{
    DataStore list;
    list.setDefinition(Definition::parse(R"toml(
columns = [{ name = "bh", type = "char" }, { name = "kind", expr = "left(bh, 1)", width = 50 }]
sparse = ["kind"])toml",
                                         u"dw"_s));
    list.setRows({{u"A1"}, {u"A2"}, {u"B1"}});
    QStringList shown;
    for (int row = 0; row < 3; ++row)
        shown << list.index(row, 1).data().toString();
    EXPECT_EQ(shown.join(u','), u"A,,B");
}

TEST_F(DataStoreTest, FiltersSortsAndFinds)
{
    parties.filter(u"flag = '客户'"_s);
    EXPECT_EQ(names(parties), QStringList({u"甲"_s, u"乙"_s, u"丁"_s}));
    EXPECT_EQ(parties.find(u"khmc = '丙'"_s), -1);
    EXPECT_EQ(parties.find(u"khmc <> '乙'"_s, 1), 2);
    EXPECT_EQ(parties.find(u"khmc <> '丁'"_s, 99, 0), 1);
    EXPECT_EQ(parties.find(u"khmc = '丁'"_s, 3), -1); // begins behind the last row
    EXPECT_EQ(parties.evaluate(u"count(id)"_s), Value(3));
    parties.retrieve({u""_s}); // the filter stays
    EXPECT_EQ(parties.rowCount(), 3);
    parties.filter({}); // all stand as they were read
    EXPECT_EQ(names(parties), QStringList({u"甲"_s, u"乙"_s, u"丙"_s, u"丁"_s}));

    parties.sort(u" flag D, id "_s);
    EXPECT_EQ(names(parties), QStringList({u"甲"_s, u"乙"_s, u"丁"_s, u"丙"_s}));
    parties.sort(u"flag A"_s); // equal rows keep their order
    EXPECT_EQ(names(parties), QStringList({u"丙"_s, u"甲"_s, u"乙"_s, u"丁"_s}));
    parties.filter(u"flag = '客户'"_s);
    parties.filter({});
    EXPECT_EQ(names(parties), QStringList({u"丙"_s, u"甲"_s, u"乙"_s, u"丁"_s}));
}
