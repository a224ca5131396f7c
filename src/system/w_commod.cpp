#include "system/w_commod.h"
#include "runtime/sqlca.h"
#include "temp/products.h"
#include "temp/w_spmc_temp.h"
#include "xls/w_tipsabc.h"

using namespace Qt::StringLiterals;

w_commod::w_commod()
    : CatalogueWindow(u"商品目录"_s, u"dw_commod"_s,
                      u"提示：双击可以修改商品名称和条形码，其它栏目可以直接填写，保存后生效。"_s)
{
    addEditor<w_spmc_temp>("cb_1", "cb_7");
    addDelete("cb_2");
    addFind("cb_6", u"spmc"_s);
    addButton("cb_5", "refresh", u"清理(&T)"_s, [this] { cleanUp(); });
    addPrint("cb_8");
    addSave("cb_3");
    addClose("cb_4");
}

void w_commod::write()
{
    rows.update();
    afterProductsChanged();
}

static bool isMissing(const Value &value)
{
    return value.isNull() || value == Value(0) || value == Value(u"") || value == Value(u"--") || value == Value(u"/");
}

/**
 * Copies the values that a row lacks from the other one. Returns false, and copies nothing, if the two have different
 * values in the same column.
 */
static bool merge(DataStore &rows, int row, int other)
{
    std::vector<QString> gained;
    for (const Column &column : rows.definition().columns) {
        const Value value = rows.value(row, column.name), another = rows.value(other, column.name);
        if (column.name == u"id" || isMissing(another) || value == another)
            continue;
        if (!isMissing(value))
            return false;
        gained.push_back(column.name);
    }
    for (const QString &column : gained)
        rows.setItem(row, column, rows.value(other, column));
    return true;
}

/** Merges each row into an older one of the same name, if merge() can. The list has them together, the oldest first. */
static void mergeDoubles(DataStore &rows)
{
    const int spmc = rows.columnOf(u"spmc"_s);
    for (int row = rows.rowCount() - 1; row > 0; --row)
        for (int older = row - 1; older >= 0 && rows.stored(older, spmc) == rows.stored(row, spmc); --older)
            if (merge(rows, older, row)) {
                rows.deleteRow(row);
                break;
            }
}

void w_commod::cleanUp()
{
    acceptText();
    const bool done = store([this] {
        const BusyMessage message(u"正在清理重复商品名称,请稍候....."_s);
        mergeDoubles(rows);
        rows.update();
        SQLCA.execute(u"UPDATE commod SET spsj1 = IFNULL(spsj1, 0), spsj2 = IFNULL(spsj2, 0), "
                      "spsj3 = IFNULL(spsj3, 0), spjj = IFNULL(spjj, 0), kcslmin = IFNULL(kcslmin, 0), "
                      "splb = IFNULL(splb, '--'), spbh = IFNULL(NULLIF(spbh, '/'), '--'), "
                      "spys = IFNULL(NULLIF(spys, '/'), '--'), ggxh = IFNULL(NULLIF(ggxh, '/'), '--'), "
                      "spdw = IFNULL(NULLIF(spdw, '/'), '--'), cbjflag = '加权平均'"_s);
        afterProductsChanged();
    });
    if (!done)
        return;
    read();
    reportDuplicate(u"spmc"_s, u"商品目录中  %1  存在同名的重复信息，请手工删除重复信息。"_s);
}
