#include "trading/goodsdocument.h"
#include "datawindow/datastore.h"
#include "runtime/sqlca.h"
#include "temp/products.h"
#include "trading/goodslines.h"
#include "trading/posting.h"

using namespace Qt::StringLiterals;

void storeHeader(const GoodsKind &kind, const GoodsDocument &d)
{
    SQLCA.execute(
        u"INSERT INTO bill_head (bh, types, rq, khmc, account_rec, ready_money, money_char, ywy, empname, "
        "demo, address) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, (SELECT address FROM clientml WHERE khmc = ?))"_s,
        d.bh, kind.types, d.rq, d.khmc, d.value, d.money, d.money_char, d.ywy, d.empname, d.demo, d.khmc);
}

void storeLines(const GoodsKind &kind, const QString &bh, const QDateTime &rq, const DataStore &lines)
{
    const GoodsSide &side = kind.side;
    QStringList columns{u"spmc"_s, u"spbh"_s,   u"sptm"_s,     u"ggxh"_s,  u"ggdw"_s,  u"spys"_s,
                        u"mdmc"_s, u"spdemo"_s, side.quantity, side.price, side.amount};
    if (side.sells())
        columns << side.cost;
    Statement insert(u"INSERT INTO %1 (bh, idbh, types, rq, %2) VALUES (?, ?, ?, ?%3)"_s.arg(
        side.lines, columns.join(u", "_s), u", ?"_s.repeated(columns.size())));
    for (int row = 0; row < lines.rowCount(); ++row) {
        std::vector<Value> values{bh, row + 1, kind.types, rq};
        for (const QString &column : columns)
            values.push_back(lines.value(row, column));
        insert.execute(values);
    }
}

void updateCatalogue(const GoodsKind &kind, const QString &bh, const GoodsLines &lines)
{
    const QString &table = kind.side.lines;
    // SQLite takes the columns beside MIN() from the row that has the minimum: a new product gets the data of its first
    // line. The INSERT of barcodes below relies on this, too.
    SQLCA.execute(u"INSERT INTO commod (spmc, idbh, spdw, splb, spbh, ggxh, spys, spjj, spsj1, spsj2, spsj3, kcslmin, "
                  "cbjflag) SELECT spmc, MIN(idbh), ggdw, '--', spbh, ggxh, spys, %3, 0, 0, 0, 0, '加权平均' "
                  "FROM %1 AS line WHERE bh = ? AND idbh IN (%2) "
                  "AND NOT EXISTS (SELECT 1 FROM commod WHERE commod.spmc = line.spmc) "
                  "GROUP BY spmc ORDER BY MIN(idbh)"_s.arg(table, lines.named(LineMemory::New),
                                                           kind.side.sells() ? u"0"_s : kind.side.price),
                  bh);
    const QStringList gone =
        SQLCA.selectTexts(u"SELECT spmc FROM %1 WHERE bh = ? AND idbh IN (%2) "
                          "AND spmc NOT IN (SELECT spmc FROM commod)"_s.arg(table, lines.named(LineMemory::Known)),
                          bh);
    if (!gone.isEmpty())
        throw NameGone(gone.first());
    const QString ofProduct = isOfProduct(u"line"_s, u"product.spmc"_s, u"product.spbh"_s);
    // For each column, the last line in which it was entered counts: SQLite takes the columns beside MAX() from the row
    // that has the maximum. If a later document of the same side contains the product, nothing changes, so that
    // correcting an old document doesn't bring back old prices. (line.day >= last.day makes SQLite use an index.)
    for (const QString &column : kind.catalogueColumns)
        if (const QString lineNumbers = lines.linesForCatalogue(column); !lineNumbers.isEmpty())
            SQLCA.execute(
                u"UPDATE commod AS product SET %2 = last.%2 "
                "FROM (SELECT product.id, day, bh, MAX(line.idbh), line.%2 FROM dated_%1 AS line "
                "JOIN commod AS product ON %3 WHERE bh = ? AND line.idbh IN (%4) GROUP BY product.id) AS last "
                "WHERE last.id = product.id AND NOT EXISTS (SELECT 1 FROM dated_%1 AS line "
                "WHERE %3 AND line.day >= last.day AND (line.day, line.bh) > (last.day, last.bh))"_s.arg(
                    table, column, ofProduct, lineNumbers),
                bh);
    // LEFT JOIN, since the line's number may be that of none of the products that share its name.
    if (kind.catalogsBarcodes)
        SQLCA.execute(
            u"INSERT INTO commod_sptm (sptm, idbh, spmc, splb, spbh, ggxh, spdw, spys, spjj) "
            "SELECT sptm, MIN(line.idbh), line.spmc, ifnull(splb, '--'), ifnull(product.spbh, line.spbh), "
            "ifnull(product.ggxh, line.ggxh), ifnull(spdw, ggdw), ifnull(product.spys, line.spys), "
            "ifnull(product.spjj, line.spjj) "
            "FROM %1 AS line LEFT JOIN commod AS product ON %2 WHERE bh = ? AND line.idbh IN (%3) "
            "AND sptm NOT IN ('', '--') AND NOT EXISTS (SELECT 1 FROM commod_sptm WHERE commod_sptm.sptm = line.sptm) "
            "GROUP BY sptm"_s.arg(table, ofProduct, lines.linesForCatalogue(u"sptm"_s)),
            bh);
    for (const QString &option : {u"ggdw"_s, u"mdmc"_s, u"spys"_s})
        SQLCA.execute(u"INSERT OR IGNORE INTO stock_%1 (%1) SELECT DISTINCT %1 FROM %2 "
                      "WHERE bh = ? AND %1 NOT IN ('', '--')"_s.arg(option, table),
                      bh);
}

void post(const GoodsKind &kind, const GoodsDocument &d)
{
    SQLCA.execute(u"INSERT INTO cash_bill (bh, types, rq, khmc, account_rec, ready_money, ywy, empname, demo) "
                  "VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)"_s,
                  d.bh, kind.types, d.rq, d.khmc, d.money, d.money, // both amounts are the money that has moved
                  d.ywy, d.empname, d.demo);
    post(d.bh, d.value, d.unpaid);
}

QStringList storedTexts(const QString &bh)
{
    QStringList texts;
    for (const char16_t *table : {u"bill_head", u"ware_sales", u"ware_stock", u"cash_bill"}) {
        Statement rows(u"SELECT * FROM %1 WHERE bh = ?"_s.arg(QStringView(table)));
        const int columns = int(rows.columnNames().size());
        rows.expect(std::vector(size_t(columns), ColumnType::Text));
        rows.execute({bh});
        while (rows.fetch())
            for (int column = 0; column < columns; ++column)
                texts << rows.value(column).text();
    }
    return texts;
}

void removeDocument(const QString &bh)
{
    for (const QString &table :
         {u"bill_head"_s, u"ware_sales"_s, u"ware_stock"_s, u"bill_in_ex"_s, u"cash_bill"_s, u"cred_debt"_s})
        SQLCA.execute(u"DELETE FROM %1 WHERE bh = ?"_s.arg(table), bh);
}
