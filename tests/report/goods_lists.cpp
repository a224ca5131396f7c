#include "report/documentlist.h"
#include "report/linelist.h"
#include "report/recount.h"
#include "runtime/fields.h"
#include "support/lists.h"
#include "system/w_printchoose.h"

template <class W> static Window *open() { return openWindow<W>(); }

/** The windows that list the stored documents of a kind, and the lines of these documents. */
struct ListedKind {
    QString types, editor, deletionRefused, quantity;
    Window *(*documents)(), *(*lines)();
    bool sells() const { return editor.contains(u"sales"_s); }
};
static const ListedKind kinds[] = {
    {u"销售"_s, u"w_ware_sales_modify"_s, u"您没有商品销售操作权限!"_s, u"销售数量"_s, open<w_ware_sales_query_dj>,
     open<w_ware_sales_query>},
    {u"进货"_s, u"w_ware_stock_modify"_s, u"您没有进货管理操作权限!"_s, u"进货数量"_s, open<w_ware_stock_query_dj>,
     open<w_ware_stock_query>},
    {u"销售退货"_s, u"w_ware_sales_reback_modify"_s, u"您没有顾客退货操作权限!"_s, u"退货数量"_s,
     open<w_ware_sales_reback_dj>, open<w_ware_sales_reback_h>},
    {u"库存退货"_s, u"w_ware_stock_reback_modify"_s, u"您没有库存退货操作权限!"_s, u"退货数量"_s,
     open<w_ware_stock_reback_dj>, open<w_ware_stock_reback_h>},
};

static const Recount lists([](TradeTest &shop) {
    const Period period = Period::pick(shop);
    for (const ListedKind &kind : kinds) {
        Figures documents, lines;
        for (const auto &[bh, document] : shop.trade.documents)
            if (document.kind->types == kind.types && period.holds(document.at))
                documents[bh + u' ' + document.party] = {document.value(), document.paid};
        for (const auto &[at, bh, idbh, document, line, came] : shop.trade.movements(Trade::of(u"商品3"_s)))
            if (document->kind->types == kind.types && period.holds(at)) {
                const Decimal pieces = kind.sells() ? -came : came;
                lines[u"%1 %2 %3"_s.arg(bh, QString::number(idbh), document->party)] = {pieces, pieces * line->price};
            }
        Window *window = kind.documents();
        period.ask(window, "cb_6");
        EXPECT_EQ(figures(window, "dw_1", {u"bh"_s, u"khmc"_s}, {u"account_rec"_s, u"ready_money"_s}), documents);
        window = kind.lines();
        control<QComboBox>(window, "ddlb_1")->setCurrentText(u"品3"_s);
        period.ask(window, "cb_4");
        EXPECT_EQ(figures(window, "dw_1", {u"bh"_s, u"idbh"_s, u"khmc"_s},
                          kind.sells() ? QStringList{u"xssl"_s, u"xsje"_s} : QStringList{u"jhsl"_s, u"jhje"_s}),
                  lines);
    }
});

/** The lists of stored documents: cb_6 queries, cb_2 prints the current document, cb_3 opens it and cb_4 deletes it. */
struct GoodsListsTest : GoodsTest {
    GoodsListsTest()
    {
        for (const Right &right : rights)
            operator_rights.*right.member = u"Y"_s;
        operator_rights.right_cost_price = u"N"_s;
    }
    ~GoodsListsTest() override { operator_rights = {}; }

    /** Stores three documents of each kind, the first and third for O'Neil. Their lines hold 茶1, 茶2 and 茶3. */
    static void fillBooks()
    {
        for (const ListedKind &kind : kinds)
            for (int i = 1; i <= 3; ++i) {
                const QString bh = kind.types + QString::number(i);
                sql(u"INSERT INTO bill_head (bh, types, rq, khmc, account_rec, ready_money) VALUES (?, ?, ?, ?, 0, 0)"_s,
                    bh, kind.types, today(), i == 2 ? u"O'Neil店"_s : u"O'Neil"_s);
                sql(u"INSERT INTO %1 (bh, idbh, types, rq, spmc, %2) VALUES (?, 1, ?, ?, ?, 1, 1, 1 %3)"_s.arg(
                        kind.sells() ? u"ware_sales"_s : u"ware_stock"_s,
                        kind.sells() ? u"xssl, spsj, xsje, xscb"_s : u"jhsl, spjj, ysje"_s,
                        kind.sells() ? u", 1"_s : QString()),
                    bh, kind.types, today(), u"茶"_s + QString::number(i));
            }
    }
    static QString shown(QWidget *window, const char *list, const QString &column)
    {
        return shownRows(window, list, column).join(u' ');
    }
};

TEST_F(GoodsListsTest, LeadToTheDocumentsOfOneParty)
{
    fillBooks();
    for (const ListedKind &kind : kinds) {
        SCOPED_TRACE(kind.types.toStdString());
        const QString first = kind.types + u'1', last = kind.types + u'3';
        Window *window = kind.documents();
        auto *list = control<DataWindow>(window, "dw_1");
        for (const char *button : {"cb_2", "cb_3", "cb_4"})
            press(window, button); // does nothing while the list is empty
        EXPECT_EQ(takeTexts(), QStringList());

        control<QComboBox>(window, "ddlb_1")->setCurrentText(u"O'Neil"_s);
        press(window, "cb_6");
        EXPECT_EQ(shown(window, "dw_1", u"bh"_s), first + u' ' + last);
        EXPECT_EQ(shown(window, "dw_2", u"spmc"_s), u"茶1"_s);
        QTest::keyClick(list->focusProxy(), Qt::Key_Down);
        EXPECT_EQ(shown(window, "dw_2", u"spmc"_s), u"茶3"_s);

        doubleClickCell(list, 1, u"khmc"_s);
        Window *editor = openedWindow(kind.editor);
        ASSERT_TRUE(editor);
        sql(u"UPDATE bill_head SET demo = '改' WHERE bh = ?"_s, last); // as if it had been saved
        editor->close();
        ASSERT_TRUE(bringToFront(window));
        EXPECT_EQ(shown(window, "dw_1", u"demo"_s), u" 改"_s);
        EXPECT_EQ(list->currentRow(), 1);

        refused.insert(u"是否打印选中单据 %1 ？"_s.arg(last));
        press(window, "cb_2");
        EXPECT_EQ(takeTexts(), QStringList(u"是否打印选中单据 %1 ？"_s.arg(last)));
        refused.clear();
        whenShown<w_printchoose>([](QWidget *choice) { press(choice, "cb_2"); });
        press(window, "cb_2");
        takeTexts();

        press(window, "cb_4");
        EXPECT_EQ(takeTexts(), QStringList(u"您确定要删除%1 %2 ？"_s.arg(documentKind(kind.types)->noun, last)));
        EXPECT_EQ(shown(window, "dw_1", u"bh"_s), first);
        EXPECT_EQ(shown(window, "dw_2", u"spmc"_s), u"茶1"_s);
    }
}

TEST_F(GoodsListsTest, SayWhatBecameOfTheGoods)
{
    for (const ListedKind &kind : kinds) {
        const DataStore &lines = control<DataWindow>(kind.lines(), "dw_1")->store();
        const int quantity = lines.columnOf(kind.sells() ? u"xssl"_s : u"jhsl"_s);
        EXPECT_EQ(lines.headerData(quantity, Qt::Horizontal, Qt::DisplayRole), kind.quantity);
    }
}

TEST_F(GoodsListsTest, DeleteNothingWhenTheyCannotBeReadAgain)
{
    fillBooks();
    const QStringList before = books();
    for (const ListedKind &kind : kinds) {
        Window *window = kind.documents();
        press(window, "cb_6");
        control<uo_comctl_datetime>(window, "uo_2")->setText(u"2024/3"_s);
        EXPECT_THROW(press(window, "cb_4"), InvalidText);
    }
    EXPECT_EQ(books(), before);
}

TEST_F(GoodsListsTest, ChangeNothingWithoutBothRights)
{
    fillBooks();
    const QStringList before = books();
    for (const ListedKind &kind : kinds) {
        const DocumentKind &document = *documentKind(kind.types);
        Window *window = kind.documents();
        press(window, "cb_6");
        operator_rights.*document.right = u"N"_s;
        press(window, "cb_3");
        press(window, "cb_4");
        operator_rights.right_modify_documents = u"N"_s;
        press(window, "cb_3");
        press(window, "cb_4");
        operator_rights.right_modify_documents = u"Y"_s;
        const QString refusal = std::ranges::find(rights, document.right, &Right::member)->refusal,
                      noChange = u"您没有单据修改操作权限!"_s;
        EXPECT_EQ(takeTexts(), QStringList({refusal, kind.deletionRefused, noChange, noChange}));
        EXPECT_FALSE(openedWindow(kind.editor));
    }
    EXPECT_EQ(books(), before);
}
