#include "datawindow/datastore.h"
#include "support/fixture.h"
#include <QDirIterator>

/** Every list and report of the program is sound, and fits the tables. */
struct DataObjectsTest : ProgramTest {
    QByteArrayList lines;
    QString file;

    /** Runs the check; a mistake belongs to the line where the key stands. */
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

TEST_F(DataObjectsTest, FitTheDatabase)
{
    for (QDirIterator files(u":/dataobjects"_s, {u"*.toml"_s}); files.hasNext();) {
        QFile text(files.next());
        ASSERT_TRUE(text.open(QIODevice::ReadOnly));
        lines = text.readAll().split('\n');
        file = files.fileInfo().baseName();
        Definition list;
        check("", [&] { list = Definition::load(file); });
        check("select", [&] {
            if (list.select.isEmpty())
                return;
            QStringList retrieved;
            for (const Column &column : list.columns)
                if (!column.expression)
                    retrieved << column.name;
            EXPECT_EQ(Statement(list.select).columnNames(), retrieved) << file.toStdString();
        });
        check("update", [&] {
            for (const QString &sql : {list.update.insert, list.update.change, list.update.remove})
                if (!sql.isEmpty())
                    Statement("EXPLAIN "_L1 + sql); // the driver reads a writing statement only when it runs
        });
        check("columns", [&] {
            for (const Column &column : list.columns)
                if (column.edit.style == Edit::Child) {
                    const Definition offers = Definition::load(column.edit.dataobject);
                    EXPECT_TRUE(offers.column(column.edit.data) >= 0 && offers.column(column.edit.display) >= 0)
                        << file.toStdString() << ": " << column.name.toStdString();
                }
            for (const Item &item : list.items)
                if (item.type == Item::Report)
                    Definition::load(item.report);
        });
    }
}
