#pragma once
#include "support/fixture.h"
#include <QWindow>

/** Some years of a busy shop: 20,000 products, 5,000 parties, 1,000,000 lines in 100,000 documents. */
struct Shop : ProgramTest {
    Shop()
    {
        const QString count = u"WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < %1) "_s;
        Transaction filling;
        SQLCA.execute(u"INSERT INTO commod (idbh, spmc, spbh, spdw, spys, ggxh, spjj, spsj1, kcslmin) "_s +
                      count.arg(20000) + u"SELECT i, '商品' || i, 'B' || i, '个', '--', '--', 3, 5, 1 FROM n"_s);
        SQLCA.execute(u"INSERT INTO clientml (khmc, flag) "_s + count.arg(5000) +
                      u"SELECT '伙伴' || i, CASE i % 5 WHEN 0 THEN '供货商' ELSE '客户' END FROM n"_s);
        SQLCA.execute(
            u"INSERT INTO bill_head (bh, types, rq, khmc, account_rec, ready_money, empname) "_s + count.arg(100000) +
            u"SELECT printf('20%06d-0001', i), CASE (i + i / 20) % 5 WHEN 0 THEN '进货' ELSE '销售' END, "
            "datetime('2015-01-01', (i / 30) || ' days', (i % 30 * 20) || ' minutes') || '.000', "
            "'伙伴' || (i * 7919 % 5000 + 1), 100.5, CASE i % 3 WHEN 0 THEN 60.2 ELSE 100.5 END, '张三' FROM n"_s);
        // Every tenth line is one of twenty best-sellers.
        const QString lines = u"SELECT printf('20%06d-0001', (i - 1) / 10 + 1), i % 10, types, rq, "
                              "'商品' || CASE i % 10 WHEN 0 THEN i / 10 % 20 + 1 ELSE i * 7919 % 20000 + 1 END, "
                              "'B1', '--', '--', CASE i % 4 WHEN 0 THEN '门店' ELSE '仓库' END, "_s;
        const QString ofKind =
            u" FROM n JOIN bill_head ON bh = printf('20%06d-0001', (i - 1) / 10 + 1) WHERE types = "_s;
        const QString line = u" (bh, idbh, types, rq, spmc, spbh, ggxh, spys, mdmc, "_s;
        SQLCA.execute(u"INSERT INTO ware_sales"_s + line + u"xssl, spsj, xsje, xscb) "_s + count.arg(1000000) + lines +
                      u"1, 5, 5, 3"_s + ofKind + u"'销售'"_s);
        SQLCA.execute(u"INSERT INTO ware_stock"_s + line + u"jhsl, spjj, ysje) "_s + count.arg(1000000) + lines +
                      u"5, 3.1, 15.5"_s + ofKind + u"'进货'"_s);
        SQLCA.execute(u"INSERT INTO bill_in_ex (bh, types, io_flag, rq, khmc, account_rec, ready_money, empname) "
                      "SELECT bh, types, io_flag, rq, khmc, account_rec, ready_money, empname "
                      "FROM bill_head JOIN document_kinds USING (types)"_s);
        SQLCA.execute(u"INSERT INTO cred_debt (bh, types, rq, khmc, ready_money, empname) "
                      "SELECT bh, types, rq, khmc, account_rec - ready_money, empname FROM bill_head "
                      "WHERE account_rec <> ready_money"_s);
        filling.commit();
        frame.show();
        QObject::connect(qGuiApp, &QGuiApplication::focusWindowChanged, &frame, [this](QWindow *focused) {
            if (!focused)
                frame.activateWindow();
        });
    }
    void TestBody() override {}

private:
    // When a window closes, a desktop gives the keyboard to the main window. Offscreen nothing does, and each
    // BusyMessage would wait for that in vain.
    QWidget frame;
};
