#include "compare.h"
#include "datawindow/datawindow.h"
#include "runtime/application.h"
#include "runtime/messages.h"
#include "writecells.h"
#include "xls/n_cst_vu2duvur.h"
#include <QTemporaryDir>

using namespace Qt::StringLiterals;

static constexpr int rows = 50000, columns = 12;

/** Fills a list whose columns hold texts and numbers by turns. */
static void fill(DataWindow &window)
{
    QByteArray text = "columns = [\n";
    for (int column = 0; column < columns; ++column)
        text += "{ name = 'c" + QByteArray::number(column) +
                (column % 2 ? "', type = 'decimal(2)', width = 80, format = '#,##0.00' },\n"
                            : "', type = 'char(100)', width = 120 },\n");
    window.setDefinition(Definition::parse(text + "]", u"list"_s));
    std::vector<std::vector<Value>> values(rows);
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column)
            values[size_t(row)].push_back(column % 2 ? Value(Decimal(row * 7 + column) / Decimal(4))
                                                     : Value(u"商品名称 %1"_s.arg((row * columns + column) % 60000)));
    window.store().setRows(values);
}

int main(int argc, char **argv)
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    Application application(argc, argv);
    answerMessages = [](const Question &) { return true; };
    benchmark::Initialize(&argc, argv);
    const QTemporaryDir folder;
    DataWindow window;
    fill(window);
    compare(
        "export of 50,000 x 12 cells / the workbook alone", 2.5,
        [&] {
            if (n_cst_vu2duvur().of_export_datawindow(window, folder.filePath(u"list.xls"_s)) != 1)
                throw std::runtime_error("not exported");
        },
        [&] {
            writeCells(folder.filePath(u"cells.xls"_s), rows, columns,
                       [&](int row, int column) { return window.store().stored(row, column); });
        });
    benchmark::RunSpecifiedBenchmarks();
}
