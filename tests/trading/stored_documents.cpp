#include "trading/documententry.h"
#include "trading/goods.h"
#include "trading/storeddocument.h"
#include "trading/w_ware_sales.h"

struct StoredDocumentsTest : GoodsTest {
    StoredDocumentsTest()
    {
        for (const Right &right : rights)
            operator_rights.*right.member = u"Y"_s;
    }
    ~StoredDocumentsTest() override { operator_rights = {}; }

    template <class W> static QString enter()
    {
        QWidget *window = openWindow<W>();
        fill(window, u"O'Neil"_s, {{u"茶"_s, u"3"_s, u"5"_s}, {u"糖"_s, u"1"_s, u"2"_s}}, u"10"_s);
        press(window, "cb_3");
        return SQLCA.selectValue<QString>(u"SELECT MAX(bh) FROM bill_head"_s);
    }
    /** Returns the tables that have a row with that document number. */
    static QStringList tablesWith(const QString &bh)
    {
        QStringList found;
        for (const QString &table : SQLCA.selectTexts(u"SELECT t.name FROM sqlite_master AS t JOIN "
                                                      "pragma_table_info(t.name) AS c WHERE c.name = 'bh'"_s))
            if (SQLCA.selectValue<int>(u"SELECT COUNT(*) FROM "_s + table + u" WHERE bh = ?"_s, bh))
                found << table;
        return found;
    }
};

TEST_F(StoredDocumentsTest, OpenAndVanishWithTheRightOfTheirKind)
{
    const struct {
        QString bh, types, editor, refusal, question;
    } cases[] = {
        {enter<w_ware_stock>(), u"进货"_s, u"w_ware_stock_modify"_s, u"您没有采购进货操作权限!"_s, u"进货单"_s},
        {enter<w_ware_sales>(), u"销售"_s, u"w_ware_sales_modify"_s, u"您没有商品销售操作权限!"_s, u"销售单"_s},
        {enter<w_ware_sales_reback>(), u"销售退货"_s, u"w_ware_sales_reback_modify"_s, u"您没有顾客退货操作权限!"_s,
         u"退货单"_s},
        {enter<w_ware_stock_reback>(), u"库存退货"_s, u"w_ware_stock_reback_modify"_s, u"您没有库存退货操作权限!"_s,
         u"退货单"_s},
    };
    for (const auto &[bh, types, editor, refusal, noun] : cases) {
        SCOPED_TRACE(types.toStdString());
        const StoredDocument document{bh, *documentKind(types)};
        Window *opened = openDocument(document);
        ASSERT_TRUE(opened);
        EXPECT_EQ(opened->objectName(), editor);
        opened->close();

        const QStringList before = books();
        const QString question = u"您确定要删除%1 %2 ？"_s.arg(noun, bh);
        takeTexts();
        const QString granted = std::exchange(operator_rights.*document.kind.right, u"N"_s);
        EXPECT_FALSE(openDocument(document));
        EXPECT_EQ(messages.back().title, QString());
        EXPECT_FALSE(openDocument(document, OpenedFrom::Statement));
        EXPECT_EQ(messages.back().title, u"提示"_s);
        EXPECT_FALSE(deleteDocument(document));
        EXPECT_FALSE(deleteDocument(document, u"不行"_s));
        operator_rights.right_modify_documents = u"N"_s;
        EXPECT_FALSE(openDocument(document));
        operator_rights.*document.kind.right = granted;
        opened = openDocument(document, OpenedFrom::Statement);
        EXPECT_TRUE(opened && opened->close());
        operator_rights.right_modify_documents = u"Y"_s;
        refused.insert(question);
        EXPECT_FALSE(deleteDocument(document));
        refused.erase(question);
        EXPECT_EQ(takeTexts(),
                  QStringList({refusal, refusal, refusal, u"不行"_s, u"您没有单据修改操作权限!"_s, question}));
        EXPECT_EQ(books(), before);

        EXPECT_TRUE(deleteDocument(document));
        EXPECT_EQ(tablesWith(bh), QStringList());
    }
}

TEST_F(StoredDocumentsTest, StayWholeWhenTheyCannotBeDeleted)
{
    const QString bh = enter<w_ware_sales>();
    const QStringList before = books();
    takeTexts();
    sql(u"CREATE TRIGGER failure BEFORE DELETE ON cred_debt BEGIN SELECT RAISE(ABORT, '磁盘已满'); END"_s);
    EXPECT_FALSE(deleteDocument({bh, *documentKind(u"销售"_s)}));
    ASSERT_EQ(messages.size(), 2u);
    EXPECT_EQ(messages.back().title, u"错误信息"_s);
    EXPECT_TRUE(messages.back().text.contains(u"磁盘已满"_s));
    EXPECT_EQ(books(), before);
}

/** All opening balances of one kind have the same number: deleting one by its number would delete them all. */
TEST_F(StoredDocumentsTest, AreNoOpeningBalances)
{
    sql(u"INSERT INTO cred_debt (bh, types, khmc, ready_money) VALUES ('期初应收款', '期初应收款', '张三', 5)"_s);
    const StoredDocument balance{u"期初应收款"_s, *documentKind(u"期初应收款"_s)};
    EXPECT_FALSE(openDocument(balance));
    EXPECT_FALSE(deleteDocument(balance));
    EXPECT_EQ(messages.size(), 0u);
    EXPECT_EQ(tablesWith(u"期初应收款"_s), QStringList(u"cred_debt"_s));
}
