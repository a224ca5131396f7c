#include "compare.h"
#include "writecells.h"
#include <QApplication>
#include <QTemporaryDir>
#include <sys/resource.h>

using namespace Qt::StringLiterals;

static constexpr int rows = 65536, columns = 20;

/** Returns what a cell holds: the columns have texts and numbers by turns, 60,000 different ones of each. */
static const Value &cellAt(int row, int column)
{
    static const auto values = [] {
        std::array<std::vector<Value>, 2> values;
        for (int i = 0; i < 60000; ++i) {
            values[0].push_back(u"商品名称 %1"_s.arg(i));
            values[1].push_back(Decimal(i * 7) / Decimal(4));
        }
        return values;
    }();
    return values[size_t(column % 2)][size_t(row * columns + column) / 2 % 60000];
}

static void writeWorkbook(const QString &path) { writeCells(path, rows, columns, cellAt); }

static void writeCsv(const QString &path)
{
    QSaveFile file(path);
    file.open(QIODevice::WriteOnly);
    for (int row = 0; row < rows; ++row) {
        QByteArray line;
        for (int column = 0; column < columns; ++column) {
            const Value &value = cellAt(row, column);
            line += (value.isText() ? value.text() : value.number()->toString()).toUtf8() + ',';
        }
        file.write(line + '\n');
    }
    file.commit();
}

static long peakMegabytes()
{
    rusage usage;
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss / 1024;
}

int main(int argc, char **argv)
{
    cellAt(0, 0);
    const long before = peakMegabytes();
    writeWorkbook(QTemporaryDir().filePath(u"report.xls"_s));
    std::printf("memory: %ld MB (under 100)\n", peakMegabytes() - before);

    benchmark::Initialize(&argc, argv);
    const QTemporaryDir folder;
    compare(
        "65,536 x 20 cells / the same as CSV", 1.3, [&] { writeWorkbook(folder.filePath(u"report.xls"_s)); },
        [&] { writeCsv(folder.filePath(u"report.csv"_s)); });
    benchmark::RunSpecifiedBenchmarks();
}
