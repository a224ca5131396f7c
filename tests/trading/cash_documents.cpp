#include "finance/uo_comctl_datetime.h"
#include "support/lists.h"
#include "temp/picklist.h"
#include "trading/cashentry.h"
#include "trading/goods.h"
#include "trading/openingbalances.h"
#include "trading/w_finance_income_setvalue.h"
#include "trading/w_ware_sales.h"
#include <QCompleter>
#include <QGroupBox>

const QString saveBeforeClosing = u"正在编辑的单据尚未保存，是否保存?"_s;
const QString confirmSaving = u"是否确认保存单据?"_s;
const QString nextDocument = u"是否继续录入新单据?"_s;
const QString somebodyElse = u"要保存的数据已被其他用户修改或删除，请重新打开后再试。"_s;

struct CashTest : GoodsTest {
    static QStringList ledger(const QString &side) // receivables or payables
    {
        return stored(u"khmc types printf('%g',ready_money)"_s, side + u" ORDER BY id"_s);
    }
    static void addBalance(QWidget *window, const QString &party, const QString &amount)
    {
        press(window, "cb_1");
        const int row = control<DataWindow>(window, "dw_1")->store().rowCount() - 1;
        type(window, row, u"khmc"_s, party);
        type(window, row, u"ready_money"_s, amount);
    }
};

TEST_F(CashTest, EachKindChangesItsSideOfTheLedger)
{
    struct Case {
        bool income;
        QString types, value, money, receivable, payable, notice;
    };
    const QString none;
    const Case cases[] = {
        {true, u"营业收入"_s, u"100"_s, u"100"_s, none, none, none},
        {true, u"营业收入"_s, u"100"_s, u"80"_s, u"20"_s, none, u"结余金额已计入应收帐款!"_s},
        {true, u"其他收入"_s, u"80"_s, u"100"_s, u"-20"_s, none, u"提示 结余金额已冲减应收帐款!"_s},
        {true, u"收回欠款"_s, u"300"_s, u"50"_s, u"-50"_s, none, u"收款已冲减应收帐款!"_s},
        {true, u"预收货款"_s, u"0"_s, u"50"_s, u"-50"_s, none, u"收款已冲减应收帐款!"_s},
        {true, u"借入款项"_s, u"0"_s, u"50"_s, none, u"50"_s, u"借款已计入应付帐款!"_s},
        {false, u"营业费用"_s, u"100"_s, u"60"_s, none, u"40"_s, u"结余金额已计入应付帐款!"_s},
        {false, u"其他费用"_s, u"60"_s, u"100"_s, none, u"-40"_s, u"提示 结余金额已冲减应付帐款!"_s},
        {false, u"支付欠款"_s, u"0"_s, u"50"_s, none, u"-50"_s, u"已冲减应付帐款!"_s},
        {false, u"预付货款"_s, u"0"_s, u"50"_s, none, u"-50"_s, u"已冲减应付帐款!"_s},
        {false, u"借出款项"_s, u"0"_s, u"50"_s, u"50"_s, none, u"借款已计入应收帐款!"_s},
    };
    int number = 0;
    for (const auto &[income, types, value, money, receivable, payable, notice] : cases) {
        const QString party = u"伙伴%1"_s.arg(++number);
        SCOPED_TRACE((types + party).toStdString());
        QWidget *window =
            income ? static_cast<QWidget *>(openWindow<w_finance_income>()) : openWindow<w_finance_outlay>();
        fillCash(window, types, party, value, money);
        const QString hint = control<QLabel>(window, "st_1")->text();
        for (const auto &[change, account] : {std::pair(receivable, u"应收款"_s), {payable, u"应付款"_s}})
            EXPECT_TRUE(change.isEmpty() ||
                        (hint.contains(account) && hint.contains(change.startsWith(u'-') ? u"冲减"_s : u"计入"_s)));
        takeTexts();
        press(window, "cb_1");
        EXPECT_FALSE(window->isVisible());

        const QString booked = value == u"0" ? money : value; // without an amount, the money is booked
        const QString row = u"20240307-%1 %2 "_s.arg(number, 4, 10, QChar(u'0')).arg(types);
        const auto last = [](const QString &columns, const QString &table) {
            return stored(columns, table + u" ORDER BY bh DESC LIMIT 1"_s).join(u""_s);
        };
        EXPECT_EQ(
            last(u"bh types rq khmc printf('%g',account_rec) printf('%g',ready_money) ywy empname"_s, u"cash_bill"_s),
            row + u"2024-03-07 13:05:06.000 %1 %2 %3 李四 李四"_s.arg(party, booked, money));
        EXPECT_EQ(last(u"bh types io_flag khmc printf('%g',account_rec) printf('%g',ready_money)"_s, u"bill_in_ex"_s),
                  row + u"%1 %2 %3 %4"_s.arg(income ? u"是"_s : u"否"_s, party, booked, money));
        const auto change = [&party](const QString &ledger) {
            return stored(u"printf('%g',ready_money)"_s, u"%1 WHERE khmc = '%2'"_s.arg(ledger, party)).join(u' ');
        };
        EXPECT_EQ(change(u"receivables"_s), receivable);
        EXPECT_EQ(change(u"payables"_s), payable);
        EXPECT_EQ(stored(u"flag"_s, u"clientml WHERE khmc = '%1'"_s.arg(party)),
                  QStringList(income ? u"客户"_s : u"供货商"_s));
        EXPECT_EQ((messages.at(1).title + u' ' + messages.at(1).text).trimmed(), !notice.isEmpty() ? notice
                                                                                 : income ? u"是否打印收款单?"_s
                                                                                          : u"是否打印付款单?"_s);
    }
}

TEST_F(CashTest, ADocumentNeedsNoMouseAndTheNextOneFollows)
{
    sql(u"INSERT INTO clientml (khmc, flag) VALUES ('北京天宇公司', '客户'), ('北京超市', '客户')"_s);
    refused.erase(nextDocument);
    auto *window = openWindow<w_finance_income>();
    ASSERT_TRUE(bringToFront(window));
    typeText(u"天宇"_s);
    whenShown<w_gysml_find>([](QWidget *popup) { QTest::keyClick(popup, Qt::Key_Return); });
    pressKey(Qt::Key_Return);
    ASSERT_TRUE(bringToFront(window));
    typeText(u"３００"_s);
    pressKey(Qt::Key_Return); // the amount is filled in as the money, too
    EXPECT_EQ(control<QLineEdit>(window, "ready_money")->text(), u"300"_s);
    typeText(u"200"_s);
    for (int field = 0; field < 3; ++field) // leads to the handler, then to the save button, and presses it
        pressKey(Qt::Key_Return);
    EXPECT_EQ(stored(u"bh khmc printf('%g',account_rec) printf('%g',ready_money) money_char"_s, u"cash_bill"_s),
              QStringList(u"20240307-0001 北京天宇公司 300 200 贰佰元整"_s));

    EXPECT_EQ(control<QGroupBox>(window, "gb_1")->title(), u"单据编号： 20240307-0002"_s);
    EXPECT_EQ(QApplication::focusWidget(), control<QComboBox>(window, "khmc"));
    typeText(u"房东"_s);
    pressKey(Qt::Key_Return); // no such party: nothing opens, the name stays
    pressKey(Qt::Key_Tab);
    typeText(u"50"_s);
    pressKey(Qt::Key_Return); // the money fills in the amount, which is still empty
    auto *booked = control<QLineEdit>(window, "account_rec");
    EXPECT_EQ(booked->text(), u"50"_s);
    control<QLineEdit>(window, "ready_money")->setText(u"40"_s);
    booked->setFocus();
    pressKey(Qt::Key_Return); // Enter on an unchanged amount leaves the money as it is
    EXPECT_EQ(control<QLineEdit>(window, "ready_money")->text(), u"40"_s);
}

TEST_F(CashTest, AClickedNameLeadsToTheAmount)
{
    sql(u"INSERT INTO clientml (khmc, flag) VALUES ('北京天宇公司', '客户')"_s);
    auto *window = openWindow<w_finance_income>();
    ASSERT_TRUE(bringToFront(window));
    typeText(u"天宇"_s);
    const QAbstractItemView *list = control<QComboBox>(window, "khmc")->completer()->popup();
    QTest::mouseClick(list->viewport(), Qt::LeftButton, {}, list->visualRect(list->model()->index(0, 0)).center());
    typeText(u"230"_s);
    EXPECT_EQ(control<QLineEdit>(window, "account_rec")->text(), u"230"_s);
}

TEST_F(CashTest, AStoredDocumentIsChangedInItsPlace)
{
    QWidget *window = openWindow<w_finance_income>();
    fillCash(window, u"借入款项"_s, u"甲"_s, u"0"_s, u"50"_s);
    press(window, "cb_1");
    const QString bh = u"20240307-0001"_s;

    operator_identity = {u"02"_s, u"王五"_s};
    now = now.addDays(1);
    window = openWindowOn<w_finance_income>(bh);
    fillCash(window, u"收回欠款"_s, u"甲"_s, u"90"_s, u"70"_s);
    takeTexts();
    EXPECT_TRUE(window->close());
    EXPECT_EQ(takeTexts().first(), saveBeforeClosing);
    EXPECT_EQ(stored(u"bh types date(rq) ywy empname"_s, u"cash_bill"_s),
              QStringList(bh + u" 收回欠款 2024-03-07 王五 李四"_s));
    EXPECT_EQ(stored(u"bh types"_s, u"bill_in_ex"_s), QStringList(bh + u" 收回欠款"_s));
    EXPECT_EQ(ledger(u"receivables"_s), QStringList(u"甲 收回欠款 -70"_s));
    EXPECT_EQ(ledger(u"payables"_s), QStringList());

    EXPECT_EQ(openWindowOn<w_finance_outlay>(bh), nullptr); // the document is a receipt, not a payment
    EXPECT_EQ(openWindowOn<w_finance_income>(u"20240307-0009"_s), nullptr);
    EXPECT_EQ(takeTexts(), QStringList({u"没有找到付款单 20240307-0001！"_s, u"没有找到收款单 20240307-0009！"_s}));
}

TEST_F(CashTest, ANewDocumentAndAStoredOneAreNeverTakenForEachOther)
{
    QWidget *window = openWindow<w_finance_income>();
    fillCash(window, u"营业收入"_s, u"甲"_s, u"50"_s, u"50"_s);
    press(window, "cb_1");
    const auto party = [](const QWidget *window) { return control<QComboBox>(window, "khmc")->currentText(); };

    QWidget *stored = openWindowOn<w_finance_income>(u"20240307-0001"_s), *fresh = openWindow<w_finance_income>();
    EXPECT_EQ(party(stored) + u'|' + party(fresh), u"甲|");
    control<QComboBox>(fresh, "khmc")->setCurrentText(u"乙"_s);
    stored = openWindowOn<w_finance_income>(u"20240307-0001"_s);
    EXPECT_EQ(party(stored) + u'|' + party(fresh), u"甲|乙");
    refused.erase(nextDocument);
    press(stored, "cb_1"); // goes on with the new document that is already open
    EXPECT_FALSE(stored->isVisible());
    EXPECT_EQ(party(openWindow<w_finance_income>()), u"乙");
}

TEST_F(CashTest, WhatNobodyTypedIsNotWorthSaving)
{
    const auto close = [this](QWidget *window) {
        takeTexts();
        refused.insert(saveBeforeClosing);
        EXPECT_TRUE(window->close());
        refused.erase(saveBeforeClosing);
        return messages.empty() ? u"closes"_s : messages.back().yesIsDefault ? u"save?"_s : u"save? no"_s;
    };
    QWidget *window = openWindow<w_finance_income>();
    EXPECT_EQ(close(window), u"save? no");
    window = openWindow<w_finance_income>();
    control<QComboBox>(window, "khmc")->setCurrentText(u"甲"_s);
    EXPECT_EQ(close(window), u"save?");

    window = openWindow<w_finance_income>();
    fillCash(window, u"营业收入"_s, u"甲"_s, u"50"_s, u"50"_s);
    press(window, "cb_1");
    operator_identity = {u"02"_s, u"王五"_s};
    window = openWindowOn<w_finance_income>(u"20240307-0003"_s);
    EXPECT_EQ(close(window), u"closes");
    window = openWindowOn<w_finance_income>(u"20240307-0003"_s);
    control<QLineEdit>(window, "ready_money")->setText(u"40"_s);
    EXPECT_EQ(close(window), u"save?");

    window = openWindow<w_report_cred_temp>();
    press(window, "cb_1"); // adds a row
    EXPECT_EQ(close(window), u"closes");
}

/** Returns the name of the field that has the focus or, if that is a list, of its current column. */
static QString place()
{
    const QWidget *focus = QApplication::focusWidget();
    const auto *list = qobject_cast<DataWindow *>(focus->parent());
    return list ? list->currentColumn() : focus->objectName();
}

TEST_F(CashTest, HalfAPartysNameIsLookedUpWhereverItStands)
{
    sql(u"INSERT INTO clientml (khmc, flag) VALUES ('北京东方', '客户'), ('京东', '客户')"_s);
    // 东方 has a balance, though it was deleted from the list of parties.
    sql(u"INSERT INTO cred_debt (bh, types, khmc, ready_money) VALUES ('1', '销售', '东方', 5)"_s);
    struct Case {
        QWidget *window;
        QString party, next;
    };
    const Case cases[] = {
        {openWindow<w_ware_sales>(), u"ddlb_1"_s, u"spmc"_s},
        {openWindow<w_finance_outlay>(), u"khmc"_s, u"account_rec"_s},
        {openWindow<w_report_cred_temp>(), u"khmc"_s, u"ready_money"_s},
    };
    for (const auto &[window, party, next] : cases) {
        SCOPED_TRACE(window->objectName().toStdString());
        auto *list = window->findChild<DataWindow *>();
        auto *box = window->findChild<QComboBox *>(party);
        const auto name = [&] { return box ? box->currentText() : list->store().text(0, party); };
        const auto comeBack = [&] {
            if (!box)
                return list->setCurrent(0, party);
            control<QPushButton>(window, list ? "cb_3" : "cb_1")->setFocus();
            box->setFocus();
        };
        const auto typeName = [&](const QString &text) {
            comeBack();
            box ? box->clearEditText() : list->store().setItem(0, party, {});
            typeText(text);
        };
        const auto lookUp = [&](Qt::Key answer) {
            whenShown<w_gysml_find>([answer](QWidget *popup) { QTest::keyClick(popup, answer); });
            pressKey(Qt::Key_Return);
            EXPECT_TRUE(bringToFront(window));
        };
        if (!box)
            press(window, "cb_1");
        ASSERT_TRUE(bringToFront(window));
        typeName(u"东"_s);
        comeBack(); // the field was left without Enter, and is entered again
        lookUp(Qt::Key_Escape);
        EXPECT_EQ(place(), party);
        pressKey(Qt::Key_Return); // a second Enter takes the text as a new name
        EXPECT_EQ(name() + u' ' + place(), u"东 "_s + next);
        for (const QString &whole : {u"京东"_s, u"东方"_s}) { // taken at once, though 北京东方 contains both
            typeName(whole);
            pressKey(Qt::Key_Return);
            EXPECT_EQ(name() + u' ' + place(), whole + u' ' + next);
        }
        typeName(u"东"_s);
        lookUp(Qt::Key_Return);
        EXPECT_EQ(name() + u' ' + place(), u"北京东方 "_s + next);
        typeName(u"京东"_s);
        for (Qt::Key key : {Qt::Key_Down, Qt::Key_Down, Qt::Key_Return}) // picks the second of the offered names
            pressKey(key);
        EXPECT_EQ(name() + u' ' + place(), u"京东 "_s + next);
        typeName(u"东"_s);
        lookUp(Qt::Key_Escape); // the next window looks the same text up again
    }
}

TEST_F(CashTest, NothingIsStoredOverWhatSomebodyElseHasDone)
{
    QWidget *window = openWindow<w_finance_outlay>();
    fillCash(window, u"营业费用"_s, u"房东"_s, u"900"_s, u"900"_s);
    press(window, "cb_1");
    for (const QString &deed : {u"UPDATE cash_bill SET khmc = '新房东'"_s, u"DELETE FROM cash_bill"_s}) {
        window = openWindowOn<w_finance_outlay>(u"20240307-0001"_s);
        control<QLineEdit>(window, "ready_money")->setText(u"800"_s);
        sql(deed);
        const QStringList before = books();
        takeTexts();
        press(window, "cb_1");
        EXPECT_EQ(takeTexts(), QStringList({confirmSaving, somebodyElse}));
        EXPECT_EQ(books(), before);
        EXPECT_TRUE(window->isVisible());
        refused.insert(saveBeforeClosing);
        EXPECT_TRUE(window->close());
        refused.erase(saveBeforeClosing);
    }
}

TEST_F(CashTest, WhatCannotBeStoredStaysOnTheScreen)
{
    QWidget *window = openWindow<w_finance_income>();
    const QString unnamed = u"收支项目、客户名称、经办人不能空缺!"_s, unpaid = u"请填写金额!"_s;
    const struct {
        QString party, value, money, handler, refusal;
    } incomplete[] = {
        {{}, u"1"_s, u"1"_s, u"李四"_s, unnamed},
        {u"甲"_s, {}, u"1"_s, u"李四"_s, unpaid},
        {u"甲"_s, u"1"_s, {}, u"李四"_s, unpaid},
        {u"甲"_s, u"1"_s, u"1"_s, {}, unnamed},
    };
    for (const auto &[party, value, money, handler, refusal] : incomplete) {
        fillCash(window, u"营业收入"_s, party, value, money);
        control<QComboBox>(window, "ywy")->setCurrentText(handler);
        takeTexts();
        EXPECT_FALSE(window->close());
        EXPECT_EQ(takeTexts(), QStringList({saveBeforeClosing, confirmSaving, refusal}));
    }

    fillCash(window, u"营业收入"_s, u"甲"_s, u"3"_s, u"1"_s);
    control<QComboBox>(window, "ywy")->setCurrentText(u"李四"_s);
    const QStringList before = books();
    for (const char *table : {"cash_bill", "bill_in_ex", "clientml", "cred_debt"}) {
        sql(u"CREATE TRIGGER failure BEFORE INSERT ON %1 BEGIN SELECT RAISE(ABORT, ''); END"_s.arg(
            QLatin1StringView(table)));
        takeTexts();
        EXPECT_FALSE(window->close());
        EXPECT_EQ(takeTexts().last(), u"保存失败!"_s);
        EXPECT_EQ(books(), before);
        sql(u"DROP TRIGGER failure"_s);
    }
    refused.erase(nextDocument);
    EXPECT_FALSE(window->close()); // saves, and goes on with a new document
    EXPECT_EQ(ledger(u"receivables"_s), QStringList(u"甲 营业收入 2"_s));
}

TEST_F(CashTest, TheOpeningCashIsOneRow)
{
    for (const QString &amount : {u"1,200.5"_s, u"900.004"_s}) {
        QWidget *window = openWindow<w_finance_income_setvalue>();
        control<QLineEdit>(window, "account_rec")->setText(amount);
        press(window, "cb_1");
        EXPECT_FALSE(window->isVisible());
        now = now.addDays(1);
    }
    EXPECT_EQ(stored(u"bh types date(rq) khmc printf('%g',account_rec) printf('%g',ready_money) money_char"_s,
                     u"cash_bill"_s),
              QStringList(u"期初现金 建账金额 2024-03-07 建账金额 900 900 玖佰元整"_s));
    EXPECT_EQ(stored(u"khmc flag"_s, u"clientml"_s), QStringList(u"建账金额 收支科目"_s));
    EXPECT_EQ(SQLCA.selectValue<int>(u"SELECT (SELECT COUNT(*) FROM bill_in_ex) + (SELECT COUNT(*) FROM cred_debt)"_s),
              0);
    takeTexts();
    EXPECT_TRUE(openWindow<w_finance_income_setvalue>()->close());
    EXPECT_EQ(takeTexts(), QStringList());
}

TEST_F(CashTest, AnOpeningBalanceBringsNobodyBack)
{
    sql(u"INSERT INTO clientml (khmc, flag) VALUES ('甲店', '客户')"_s);
    auto *window = openWindow<w_report_cred_temp>();
    addBalance(window, u"新店"_s, u"3"_s);
    addBalance(window, u"甲店"_s, u"500"_s);
    sql(u"UPDATE clientml SET khmc = '佳店'"_s);
    press(window, "cb_3");
    ASSERT_EQ(takeTexts().last(), u"“甲店”已改名或删除，请重新选择。");
    EXPECT_EQ(ledger(u"receivables"_s), QStringList());
    type(window, 1, u"khmc"_s, u"佳店"_s);
    press(window, "cb_3");
    EXPECT_EQ(ledger(u"receivables"_s), QStringList({u"新店 期初应收款 3"_s, u"佳店 期初应收款 500"_s}));
    EXPECT_EQ(stored(u"khmc"_s, u"clientml ORDER BY id"_s), QStringList({u"佳店"_s, u"新店"_s}));
}

TEST_F(CashTest, ABalanceThatWasBegunReplacesNoOther)
{
    sql(u"INSERT INTO cred_debt (bh, types, rq, khmc, ready_money) "
        "VALUES ('期初应收款', '期初应收款', '2024-01-01', '甲', 500)"_s);
    auto *window = openWindow<w_report_cred_temp>();
    ASSERT_TRUE(bringToFront(window));
    press(window, "cb_1");
    sql(u"INSERT INTO stock_ggdw VALUES ('桶')"_s);
    comeBack(window);
    for (const QString &text : {u"乙"_s, u"80"_s}) {
        typeText(text);
        pressKey(Qt::Key_Return);
    }
    press(window, "cb_3");
    EXPECT_EQ(ledger(u"receivables"_s), QStringList({u"甲 期初应收款 500"_s, u"乙 期初应收款 80"_s}));
}

TEST_F(CashTest, OpeningBalancesAreKeptAsAList)
{
    QWidget *window = openWindow<w_report_debt_temp>();
    control<uo_comctl_datetime>(window, "uo_1")->setDate({2024, 1, 1});
    addBalance(window, u"O'Neil"_s, u"100"_s);
    addBalance(window, u"糖厂"_s, u"-5.5"_s);
    type(window, 1, u"rq"_s, u""_s);
    addBalance(window, u""_s, u"7"_s);
    press(window, "cb_1"); // an empty row, which isn't stored
    addBalance(window, u"米厂"_s, u""_s);
    addBalance(window, u"面厂"_s, u"7"_s); // emptied below, and not stored either
    type(window, 4, u"khmc"_s, u""_s);
    type(window, 4, u"ready_money"_s, u""_s);
    press(window, "cb_3");
    EXPECT_FALSE(window->isVisible());
    EXPECT_EQ(stored(u"bh types date(rq) khmc printf('%g',ready_money) ywy empname"_s, u"payables ORDER BY id"_s),
              QStringList({u"期初应付款 期初应付款 2024-01-01 O'Neil 100 李四 李四"_s,
                           u"期初应付款 期初应付款 2024-01-01 糖厂 -5.5 李四 李四"_s,
                           u"期初应付款 期初应付款 2024-01-01  7 李四 李四"_s,
                           u"期初应付款 期初应付款 2024-01-01 米厂 0 李四 李四"_s}));
    EXPECT_EQ(stored(u"khmc flag"_s, u"clientml ORDER BY id"_s),
              QStringList({u"O'Neil 供货商"_s, u"糖厂 供货商"_s, u"米厂 供货商"_s}));
    EXPECT_EQ(control<DataWindow>(openWindow<w_report_cred_temp>(), "dw_1")->store().rowCount(), 0);

    window = openWindow<w_report_debt_temp>();
    EXPECT_EQ(control<uo_comctl_datetime>(window, "uo_1")->date(), QDate(2024, 1, 1));
    control<DataWindow>(window, "dw_1")->setCurrent(1);
    press(window, "cb_2");
    type(window, 0, u"ready_money"_s, u"90"_s);
    sql(u"UPDATE cred_debt SET ready_money = 80 WHERE khmc = 'O''Neil'"_s);
    takeTexts();
    EXPECT_FALSE(window->close());
    const QString whose = QString(somebodyElse).replace(u"数据"_s, u"数据“O'Neil”"_s);
    EXPECT_EQ(takeTexts(), QStringList({saveBeforeClosing, confirmSaving, whose}));
    EXPECT_EQ(ledger(u"payables"_s).size(), 4); // nothing of the change is stored
}
