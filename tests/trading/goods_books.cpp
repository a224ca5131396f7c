#include "trading/documentkind.h"
#include "trading/f_cbj_info.h"
#include "trading/goods.h"
#include "trading/w_finance_income.h"
#include "trading/w_finance_income_setvalue.h"
#include "trading/w_finance_outlay.h"
#include "trading/w_report_cred_temp.h"
#include "trading/w_report_debt_temp.h"
#include "trading/w_ware_sales.h"
#include "trading/w_ware_sales_modify.h"
#include "trading/w_ware_sales_reback.h"
#include "trading/w_ware_sales_reback_modify.h"
#include "trading/w_ware_stock.h"
#include "trading/w_ware_stock_modify.h"
#include "trading/w_ware_stock_reback.h"
#include "trading/w_ware_stock_reback_modify.h"
#include <map>
#include <random>

namespace
{
template <class W> QWidget *open(const QString &bh) { return openWindow<W>(bh); }

struct Kind {
    const char16_t *types;
    bool sells, isReturn;
    QWidget *(*entry)(const QString &), *(*editor)(const QString &);
};
const Kind kinds[] = {
    {u"销售", true, false, open<w_ware_sales>, open<w_ware_sales_modify>},
    {u"销售退货", true, true, open<w_ware_sales_reback>, open<w_ware_sales_reback_modify>},
    {u"进货", false, false, open<w_ware_stock>, open<w_ware_stock_modify>},
    {u"库存退货", false, true, open<w_ware_stock_reback>, open<w_ware_stock_reback_modify>},
};

/** A kind of cash document: whose balance it changes, and how much of its value and of its money. */
struct CashKind {
    const char16_t *types;
    bool income, receivable;
    int value, money;
};
const CashKind cashKinds[] = {
    {u"营业收入", true, true, 1, -1},   {u"其他收入", true, true, 1, -1},   {u"收回欠款", true, true, 0, -1},
    {u"预收货款", true, true, 0, -1},   {u"借入款项", true, false, 0, 1},   {u"营业费用", false, false, 1, -1},
    {u"其他费用", false, false, 1, -1}, {u"支付欠款", false, false, 0, -1}, {u"预付货款", false, false, 0, -1},
    {u"借出款项", false, true, 0, 1},
};

/** The rules of the trade in plain arithmetic: pieces, and prices in thousandths. */
struct Trade {
    struct Line {
        QString product;
        int pieces;
        qint64 price;
        double cost;
    };
    struct Document {
        const Kind *kind;
        QString party;
        std::vector<Line> lines;
        qint64 paid; // in hundredths
        QDateTime at;

        qint64 value() const // in hundredths
        {
            qint64 sum = 0;
            for (const Line &line : lines)
                sum += line.pieces * line.price;
            return (sum + 5) / 10;
        }
    };
    struct Cash {
        const CashKind *kind;
        QString party;
        qint64 value, money; // in hundredths
    };
    std::map<QString, Document> documents;              // by number
    std::map<QString, Cash> cash;                       // too
    std::vector<std::pair<QString, qint64>> opening[2]; // payables and receivables
    qint64 openingCash = 0;
    std::map<QString, qint64> catalogue; // what each product was bought for last

    int stock(const QString &product) const
    {
        int pieces = 0;
        for (const auto &[bh, document] : documents)
            for (const Line &line : document.lines)
                if (line.product == product)
                    pieces += document.kind->sells == document.kind->isReturn ? line.pieces : -line.pieces;
        return pieces;
    }

    /** The average of the latest purchases that make up the stock. */
    double cost(const QString &product) const
    {
        std::vector<std::tuple<QDateTime, QString, int, Line>> bought;
        for (const auto &[bh, document] : documents)
            for (size_t i = 0; i < document.lines.size(); ++i)
                if (!document.kind->sells && !document.kind->isReturn && document.lines[i].product == product)
                    bought.push_back({document.at, bh, int(i), document.lines[i]});
        std::ranges::sort(bought, [](const auto &a, const auto &b) {
            return std::tie(std::get<0>(a), std::get<1>(a), std::get<2>(a)) >
                   std::tie(std::get<0>(b), std::get<1>(b), std::get<2>(b));
        });
        const int inStock = stock(product);
        if (inStock <= 0)
            return double(catalogue.contains(product) ? catalogue.at(product) : 0) / 1000;
        double worth = 0;
        int left = inStock;
        for (const auto &[at, bh, i, line] : bought) {
            worth += std::min(left, line.pieces) * double(line.price) / 1000;
            left -= std::min(left, line.pieces);
        }
        return worth / inStock;
    }

    const Line *lastSale(const QString &product, const QString &customer) const
    {
        for (auto document = documents.rbegin(); document != documents.rend(); ++document)
            if (document->second.kind == &kinds[0] && document->second.party == customer)
                for (auto line = document->second.lines.rbegin(); line != document->second.lines.rend(); ++line)
                    if (line->product == product)
                        return &*line;
        return nullptr;
    }
};

QString decimal(qint64 number, int places)
{
    return QString::number(double(number) / std::pow(10, places), 'f', places);
}
} // namespace

struct BooksTest : GoodsTest {
    int pick(int from, int to) { return std::uniform_int_distribution(from, to)(random); }
    bool chance(int percent) { return pick(1, 100) <= percent; }

    void addRandomLine(QWidget *window, Trade::Document &document);
    void pay(QWidget *window, Trade::Document &document);
    void save(QWidget *window, const QString &bh, const Trade::Document &document);
    void enterDocument();
    void changeDocument();
    void saveCash(QWidget *window, const QString &bh, const Trade::Cash &document);
    void enterCash();
    void changeCash();
    void openBooks();
    void compare();

    QString anyParty() { return (chance(50) ? u"客户%1"_s : u"供货商%1"_s).arg(pick(1, 4)); }
    QString nextNumber() { return u"20240307-%1"_s.arg(++numbers, 4, 10, QChar(u'0')); }

    std::mt19937 random{20240307};
    Trade trade;
    int numbers = 0;
};

void BooksTest::addRandomLine(QWidget *window, Trade::Document &document)
{
    const Kind &kind = *document.kind;
    const DataStore &rows = control<DataWindow>(window, "dw_1")->store();
    Trade::Line line{u"商品%1"_s.arg(pick(1, 6)), pick(1, 9), 0, 0};
    press(window, "cb_1");
    const int row = rows.rowCount() - 1;
    type(window, row, u"spmc"_s, line.product);

    const auto number = [&](const char16_t *column) {
        return rows.number(row, QString::fromUtf16(column)).value_or(0).toDouble();
    };
    const bool known = SQLCA.selectValue<int>(u"SELECT COUNT(*) FROM commod WHERE spmc = ?"_s, line.product) > 0;
    if (known && kind.sells) {
        const Trade::Line *before = trade.lastSale(line.product, document.party);
        EXPECT_EQ(std::llround(number(u"spsj") * 1000), before ? before->price : 0);
        EXPECT_NEAR(number(u"xscb"),
                    !kind.isReturn ? trade.cost(line.product)
                    : before       ? before->cost
                                   : double(trade.catalogue[line.product]) / 1000,
                    1e-6);
    } else if (known) {
        EXPECT_EQ(std::llround(number(u"spjj") * 1000), trade.catalogue[line.product]);
    }

    type(window, row, kind.sells ? u"xssl"_s : u"jhsl"_s, QString::number(line.pieces));
    if (chance(70))
        type(window, row, kind.sells ? u"spsj"_s : u"spjj"_s, decimal(pick(0, 20000), 3));
    for (int i = pick(0, 3); i > 0; --i) // passing through cells changes nothing
        emit control<DataWindow>(window, "dw_1")->itemChanged(row, kind.sells ? u"xssl"_s : u"jhsl"_s);
    line.price = std::llround(number(kind.sells ? u"spsj" : u"spjj") * 1000);
    line.cost = kind.sells ? number(u"xscb") : 0;
    document.lines.push_back(line);
}

void BooksTest::pay(QWidget *window, Trade::Document &document)
{
    document.paid = chance(40) ? document.value() : chance(30) ? 0 : pick(0, 30000);
    control<QLineEdit>(window, "sle_1")->setText(decimal(document.paid, 2));
}

void BooksTest::save(QWidget *window, const QString &bh, const Trade::Document &document)
{
    press(window, "cb_3");
    ASSERT_FALSE(window->isVisible()) << takeTexts().join(u" / "_s).toStdString();
    trade.documents[bh] = document;
    trade.documents[bh].at = now;
    for (const Trade::Line &line : document.lines) {
        qint64 &price = trade.catalogue[line.product];
        if (!document.kind->sells)
            price = line.price;
    }
}

void BooksTest::enterDocument()
{
    Trade::Document document{&kinds[pick(0, 3)], {}, {}, 0, now};
    document.party = (document.kind->sells ? u"客户%1"_s : u"供货商%1"_s).arg(pick(1, 4));
    QWidget *window = document.kind->entry({});
    control<QComboBox>(window, "ddlb_1")->setCurrentText(document.party);
    for (int i = pick(1, 4); i > 0; --i)
        addRandomLine(window, document);
    pay(window, document);
    save(window, nextNumber(), document);
}

void BooksTest::changeDocument()
{
    auto chosen = std::next(trade.documents.begin(), pick(0, int(trade.documents.size()) - 1));
    auto [bh, document] = *chosen;
    QWidget *window = document.kind->editor(bh);
    if (chance(30)) { // stored again as it is, at the same moment, nothing differs
        const QStringList before = books();
        const QDateTime present = std::exchange(now, document.at);
        const auto catalogue = trade.catalogue;
        save(window, bh, document);
        if (catalogue == trade.catalogue) {
            EXPECT_EQ(books(), before);
        }
        now = present;
        return;
    }
    if (chance(30) && document.lines.size() > 1) {
        const int row = pick(0, int(document.lines.size()) - 1);
        control<DataWindow>(window, "dw_1")->setCurrent(row, u"spmc"_s);
        press(window, "cb_2");
        document.lines.erase(document.lines.begin() + row);
    }
    if (chance(50)) {
        Trade::Line &line = document.lines.front();
        line.pieces = pick(1, 9);
        type(window, 0, document.kind->sells ? u"xssl"_s : u"jhsl"_s, QString::number(line.pieces));
    }
    if (chance(30))
        addRandomLine(window, document);
    if (chance(30)) {
        document.party = (document.kind->sells ? u"客户%1"_s : u"供货商%1"_s).arg(pick(1, 4));
        control<QComboBox>(window, "ddlb_1")->setCurrentText(document.party);
    }
    if (chance(50))
        pay(window, document);
    if (chance(15)) { // given up
        refused.insert(u"正在编辑的单据尚未保存，是否保存?"_s);
        EXPECT_TRUE(window->close());
        refused.erase(u"正在编辑的单据尚未保存，是否保存?"_s);
        return;
    }
    save(window, bh, document);
}

void BooksTest::saveCash(QWidget *window, const QString &bh, const Trade::Cash &document)
{
    fillCash(window, QString::fromUtf16(document.kind->types), document.party, decimal(document.value, 2),
             decimal(document.money, 2));
    press(window, "cb_1");
    ASSERT_FALSE(window->isVisible()) << takeTexts().join(u" / "_s).toStdString();
    trade.cash[bh] = document;
    if (document.value == 0)
        trade.cash[bh].value = document.money;
}

void BooksTest::enterCash()
{
    const CashKind &kind = cashKinds[pick(0, 9)];
    QWidget *window = kind.income ? open<w_finance_income>({}) : open<w_finance_outlay>({});
    saveCash(window, nextNumber(), {&kind, anyParty(), chance(30) ? 0 : pick(0, 30000), pick(0, 30000)});
}

void BooksTest::changeCash()
{
    auto [bh, document] = *std::next(trade.cash.begin(), pick(0, int(trade.cash.size()) - 1));
    QWidget *window = documentKind(QString::fromUtf16(document.kind->types))->edit(bh);
    if (chance(30)) { // stored again as it is, nothing differs
        const QStringList before = books();
        saveCash(window, bh, document);
        EXPECT_EQ(books(), before);
        return;
    }
    document.kind = &cashKinds[document.kind->income ? pick(0, 4) : pick(5, 9)];
    document.party = anyParty();
    document.money = pick(0, 30000);
    saveCash(window, bh, document);
}

void BooksTest::openBooks()
{
    if (chance(30)) {
        trade.openingCash = pick(0, 30000);
        QWidget *window = open<w_finance_income_setvalue>({});
        control<QLineEdit>(window, "account_rec")->setText(decimal(trade.openingCash, 2));
        press(window, "cb_1");
        return;
    }
    const bool receivable = chance(50);
    auto &rows = trade.opening[receivable];
    QWidget *window = receivable ? open<w_report_cred_temp>({}) : open<w_report_debt_temp>({});
    const int row = pick(0, int(rows.size()));
    if (row < int(rows.size()) && chance(50)) {
        control<DataWindow>(window, "dw_1")->setCurrent(row);
        press(window, "cb_2");
        rows.erase(rows.begin() + row);
    } else {
        if (row == int(rows.size())) {
            rows.push_back({anyParty(), 0});
            press(window, "cb_1");
            type(window, row, u"khmc"_s, rows[size_t(row)].first);
        }
        rows[size_t(row)].second = pick(1, 30000);
        type(window, row, u"ready_money"_s, decimal(rows[size_t(row)].second, 2));
    }
    press(window, "cb_3");
}

void BooksTest::compare()
{
    std::map<QString, qint64> balance[2]; // payable and receivable, by party
    qint64 cash = trade.openingCash;
    QStringList headers, journal;
    const auto journalRow = [](const QString &bh, const char16_t *types, const QString &party, qint64 value,
                               qint64 money) {
        return u"%1 %2 %3 %4 %5"_s.arg(bh, types, party, decimal(value, 2), decimal(money, 2));
    };
    for (const auto &[bh, document] : trade.documents) {
        const int sign = document.kind->isReturn ? -1 : 1;
        balance[document.kind->sells][document.party] += sign * (document.value() - document.paid);
        cash += (document.kind->sells ? 1 : -1) * sign * document.paid;
        headers << journalRow(bh, document.kind->types, document.party, document.value(), sign * document.paid);
    }
    for (const auto &[bh, document] : trade.cash) {
        const CashKind &kind = *document.kind;
        balance[kind.receivable][document.party] += kind.value * document.value + kind.money * document.money;
        cash += kind.income ? document.money : -document.money;
        journal << journalRow(bh, kind.types, document.party, document.value, document.money);
    }
    journal << headers;
    journal.sort();
    const QString row = u"bh types khmc printf('%.2f',account_rec) printf('%.2f',ready_money)"_s;
    EXPECT_EQ(stored(row, u"bill_head ORDER BY bh"_s), headers);
    EXPECT_EQ(stored(row, u"bill_in_ex ORDER BY bh"_s), journal);
    EXPECT_EQ(
        SQLCA.selectValue<QString>(
            u"SELECT printf('%.2f', SUM(CASE WHEN types IN ('进货', '库存退货', '营业费用', '其他费用', "
            "'支付欠款', '预付货款', '借出款项') THEN -ready_money ELSE ready_money END) + 0.0001) FROM cash_bill"_s),
        decimal(cash, 2));
    for (const bool receivable : {false, true}) {
        for (const auto &[party, amount] : trade.opening[receivable])
            balance[receivable][party] += amount;
        const QString ledger = receivable ? u"receivables"_s : u"payables"_s;
        for (const auto &[party, owed] : balance[receivable])
            EXPECT_EQ(stored(u"printf('%.2f',COALESCE(SUM(ready_money),0)+0.0001)"_s,
                             u"%1 WHERE khmc = '%2'"_s.arg(ledger, party)),
                      QStringList(decimal(owed, 2)))
                << ledger.toStdString() << party.toStdString();
    }
    for (const auto &[product, price] : trade.catalogue) {
        EXPECT_EQ(stockOf(product).toDouble(), trade.stock(product));
        EXPECT_EQ(stored(u"printf('%.3f',spjj)"_s, u"commod WHERE spmc = '%1'"_s.arg(product)),
                  QStringList(decimal(price, 3)));
    }
}

TEST_F(BooksTest, AgreeWithTheDocumentsAfterAnySequence)
{
    for (int step = 0; step < 200 && !HasFailure(); ++step) {
        SCOPED_TRACE(step);
        now = now.addSecs(10);
        if (const int what = pick(1, 100); what <= 10)
            openBooks();
        else if (what <= 40)
            trade.cash.empty() || chance(60) ? enterCash() : changeCash();
        else
            trade.documents.empty() || chance(60) ? enterDocument() : changeDocument();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        compare();
    }
}
