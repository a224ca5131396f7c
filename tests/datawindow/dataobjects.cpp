#include "datawindow/report.h"
#include "support/fixture.h"
#include <QDirIterator>

/** Checks the files that define the program's lists and reports, and compares them with the tables of the database. */
struct DataObjectsTest : ProgramTest {
    QByteArrayList lines;
    QString file;

    /** Runs a check. If it throws, the failure names the line of the file that begins with `key`. */
    void check(const char *key, const std::function<void()> &work)
    {
        try {
            work();
        } catch (const DefinitionError &error) {
            ADD_FAILURE() << error.what();
        } catch (const std::exception &error) {
            const auto line =
                std::ranges::find_if(lines, [key](const QByteArray &line) { return line.startsWith(key); });
            ADD_FAILURE() << file.toStdString() << ".toml:" << line - lines.begin() + 1 << ": " << error.what();
        }
    }
};

/** Returns what is wrong with a list's layout: objects that overlap, begin below their band or aren't quite aligned
 * with each other. Without such faults an exported sheet looks like the list. */
static QStringList misplaced(const Definition &list)
{
    QStringList faults;
    const auto boxOf = [](const Item &item) {
        return QRect(item.x.value, item.y.value, item.width.value, item.height.value);
    };
    const double sameColumn = 7 / pixelsOf(list.units).first;
    for (const Item &item : list.items) {
        if (item.type == Item::Line || !list.isShown(item))
            continue;
        const QRect box = boxOf(item);
        if (box.top() >= list.band(item.band)->height)
            faults << item.name + " begins below its band"_L1;
        const Item *heading = item.band == "detail"_L1 ? list.item(item.name + "_t"_L1) : nullptr;
        if (heading && (heading->x.value != box.x() || heading->width.value != box.width()))
            faults << heading->name + " doesn't stand above its column"_L1;
        for (const Item *other = &list.items.front(); other != &item; ++other) {
            if (other->type == Item::Line || !list.isShown(*other))
                continue;
            const int apart = std::abs(other->x.value - box.x());
            if (apart > 0 && apart <= sameColumn)
                faults << u"%1 and %2 begin %3 apart"_s.arg(other->name, item.name).arg(apart);
            if (other->band == item.band && boxOf(*other).intersects(box))
                faults << u"%1 and %2 overlap"_s.arg(other->name, item.name);
        }
    }
    return faults;
}

TEST_F(DataObjectsTest, FitTheDatabase)
{
    for (QDirIterator files(u":/dataobjects"_s, {u"*.toml"_s}); files.hasNext();) {
        QFile text(files.next());
        ASSERT_TRUE(text.open(QIODevice::ReadOnly));
        lines = text.readAll().split('\n');
        file = files.fileInfo().baseName();
        Definition list;
        check("", [&] { list = Definition::load(file); });
        QStringList stored;
        for (const Column &column : list.columns)
            if (!column.expression)
                stored << column.name;
        check("select", [&] {
            if (list.select.isEmpty())
                return;
            EXPECT_EQ(Statement(list.select).columnNames(), stored) << file.toStdString();
        });
        check("update", [&] {
            if (list.update.table.isEmpty())
                return;
            const QStringList known = Statement("SELECT * FROM "_L1 + list.update.table).columnNames();
            EXPECT_THAT(known, testing::IsSupersetOf(stored)) << file.toStdString();
        });
        check("columns", [&] {
            for (const Column &column : list.columns)
                if (column.edit.style == Edit::Lookup) {
                    const Definition offers = Definition::load(column.edit.dataobject);
                    EXPECT_TRUE(offers.column(column.edit.data) >= 0 && offers.column(column.edit.display) >= 0)
                        << file.toStdString() << ": " << column.name.toStdString();
                }
            for (const Item &item : list.items)
                if (item.type == Item::Report) {
                    const auto fits = [](const Expression &given, const Argument &taken) {
                        return given.type() == taken.type.kind;
                    };
                    EXPECT_TRUE(std::ranges::equal(item.arguments, Definition::load(item.report).arguments, fits))
                        << file.toStdString() << ": " << item.name.toStdString() << " takes other arguments";
                }
        });
        EXPECT_EQ(misplaced(list), QStringList()) << file.toStdString();
    }
}
