#pragma once
#include "datawindow/datawindow.h"
#include "finance/operator.h"
#include "runtime/clock.h"
#include "support/fixture.h"
#include <QComboBox>
#include <QLabel>
#include <QLineEdit>

struct GoodsLine {
    QString spmc, quantity, price;
    QString cost = {};
};

// Tables of test cases hold pointers to these functions: openEntry<w_ware_sales>.
template <class W> Window *openEntry() { return openWindow<W>(); }
template <class W> Window *openEditor(const QString &bh) { return openWindowOn<W>(bh); }

/**
 * Enters documents through their windows. When a window offers to print, or to go on with another new document, the
 * answer is No; a test that wants the next document erases that question from `refused`.
 *
 *     goods documents   cb_1 adds a line to dw_1, cb_2 deletes the current one, cb_3 saves, cb_4 closes
 *                       cb_5 opens a window for scans (sales and their returns only)
 *                       Alt+K leads to the party, Alt+Q to the day, Alt+R to the money, Alt+B to the remark
 *     cash documents    cb_1 saves
 *     opening balances  cb_1 adds a row to dw_1, cb_2 deletes the current one, cb_3 saves
 */
struct GoodsTest : ProgramTest {
    GoodsTest()
    {
        operator_identity = {u"01"_s, u"李四"_s};
        currentDateTime = [this] { return now; };
        refused = {u"是否打印销售单?"_s,    u"是否打印退货单?"_s,         u"是否打印采购进货单?"_s,
                   u"是否重新打印销售单"_s, u"是否重新打印采购进货单?"_s, u"是否打印进货退货单?"_s,
                   u"是否打印收款单?"_s,    u"是否打印付款单?"_s,         u"是否继续录入新单据?"_s};
    }

    /** Changes a cell as if the operator had typed the text and left the cell. */
    static void type(QWidget *window, int row, const QString &column, const QString &text)
    {
        auto *list = control<DataWindow>(window, "dw_1");
        list->setCurrent(row, column);
        const bool isText = list->store().value(row, column).isText() || column == u"spmc" || column == u"spdemo";
        list->store().setItem(row, column, isText ? Value(text) : Value(Decimal::parse(text)));
        emit list->itemChanged(row, column);
    }

    static void addLine(QWidget *window, const GoodsLine &line)
    {
        press(window, "cb_1");
        const DataStore &rows = control<DataWindow>(window, "dw_1")->store();
        const bool sells = rows.definition().name == u"dw_ware_sales";
        const int row = rows.rowCount() - 1;
        type(window, row, u"spmc"_s, line.spmc);
        type(window, row, sells ? u"xssl"_s : u"jhsl"_s, line.quantity);
        type(window, row, sells ? u"spsj"_s : u"spjj"_s, line.price);
        if (!line.cost.isEmpty())
            type(window, row, u"xscb"_s, line.cost);
    }

    /** Fills a document window and leaves it open. */
    static void fill(QWidget *window, const QString &party, const std::vector<GoodsLine> &lines, const QString &money)
    {
        control<QComboBox>(window, "ddlb_1")->setCurrentText(party);
        for (const GoodsLine &line : lines)
            addLine(window, line);
        control<QLineEdit>(window, "sle_1")->setText(money);
    }

    /** Fills a cash document's window and leaves it open. */
    static void fillCash(QWidget *window, const QString &types, const QString &party, const QString &value,
                         const QString &money)
    {
        control<QComboBox>(window, "types")->setCurrentText(types);
        control<QComboBox>(window, "khmc")->setCurrentText(party);
        control<QLineEdit>(window, "account_rec")->setText(value);
        control<QLineEdit>(window, "ready_money")->setText(money);
    }

    /** Returns each row of a table as one text, the columns' values with blanks between them. `columns` has blanks only
     * between the columns: "khmc printf('%g',ready_money)". */
    static QStringList stored(const QString &columns, const QString &from)
    {
        const QString row = QString(columns).replace(u" "_s, u" || ' ' || "_s);
        return SQLCA.selectTexts(u"SELECT "_s + row + u" FROM "_s + from);
    }

    /** Returns the rows of all tables that a document can change, without their ids. Equal results before and after an
     * action mean that it has changed nothing. */
    static QStringList books()
    {
        QStringList all;
        for (const char *table : {"bill_head", "ware_sales", "ware_stock", "bill_in_ex", "cash_bill", "cred_debt",
                                  "clientml", "commod", "commod_sptm", "stock_ggdw", "stock_mdmc", "stock_spys"}) {
            const auto columns = SQLCA.selectValue<QString>(u"SELECT group_concat('quote(' || name || ')', ' ') "
                                                            "FROM pragma_table_info(?) WHERE name <> 'id'"_s,
                                                            QString::fromLatin1(table));
            QStringList rows = stored(columns, QString::fromLatin1(table));
            rows.sort();
            all << QString::fromLatin1(table) << rows;
        }
        return all;
    }

    QDateTime now{QDate(2024, 3, 7), QTime(13, 5, 6)};
};
