#include "compare.h"
#include "datawindow/listview.h"
#include "datawindow/reportview.h"
#include "runtime/application.h"

using namespace Qt::StringLiterals;

static void fill(DataStore &store, int rows)
{
    store.setDefinition(Definition::parse(R"toml(
columns = [
  { name = "khmc", type = "char(60)",   heading = "客户名称", width = 140 },
  { name = "rq",   type = "date",       heading = "日期",     width = 80 },
  { name = "je",   type = "decimal(2)", heading = "金额",     width = 90, format = "#,##0.00" },
])toml",
                                          u"dw"_s));
    for (int row = 0; row < rows; ++row) {
        store.insertRow();
        store.setItem(row, u"khmc"_s, u"客户%1"_s.arg(row / 10));
        store.setItem(row, u"rq"_s, QDate(2024, 1, 1));
        store.setItem(row, u"je"_s, Decimal(row));
    }
}

template <class View> static void show(DataStore &store)
{
    View view(store);
    view.resize(900, 600);
    view.grab();
}

int main(int argc, char **argv)
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    Application application(argc, argv);
    benchmark::Initialize(&argc, argv);
    DataStore many, few;
    fill(many, 100000);
    fill(few, 100);
    compare(
        "list of 100,000 rows / of 100", 1.5, [&] { show<ListView>(many); }, [&] { show<ListView>(few); });
    compare(
        "report of 100,000 rows / of 100", 5, [&] { show<ReportView>(many); }, [&] { show<ReportView>(few); });
    benchmark::RunSpecifiedBenchmarks();
}
