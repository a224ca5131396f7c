#pragma once
#include "finance/uo_comctl_datetime.h"
#include "trading/cashentry.h"
#include "trading/documenteditor.h"
#include "trading/documententry.h"
#include "trading/documentkind.h"
#include "trading/goods.h"
#include "trading/openingbalances.h"
#include "trading/w_finance_income_setvalue.h"
#include "trading/w_ware_sales.h"
#include "trading/w_ware_stock_setvalue.h"
#include <QGroupBox>
#include <QLabel>
#include <map>
#include <random>

/**
 * A test's own record of what it has entered into the program. Plain arithmetic works out what must follow from it,
 * such as the stock of a product and its worth.
 */
struct Trade {
    struct Kind {
        QString types;
        bool sells, isReturn;
        Window *(*entry)(), *(*editor)(const QString &);
        bool bringsGoods() const { return sells == isReturn; }
    };
    struct Line {
        QString spmc, spbh, ggxh, spys, mdmc;
        int pieces; // positive for a return, too
        Decimal price, cost;
        bool updatesCataloguePrice; // saving the line updates the product's purchase price in the catalogue
        bool isKnown = false;       // the line was saved before, and doesn't update the catalogue again
    };
    struct Document {
        const Kind *kind = nullptr;
        QString party;
        std::vector<Line> lines;
        Decimal paid; // positive for a return, too
        QDateTime at;

        int sign() const { return kind->isReturn ? -1 : 1; }
        Decimal value() const // positive for a return, too
        {
            Decimal sum;
            for (const Line &line : lines)
                sum += line.pieces * line.price;
            return sum.rounded(2);
        }
    };
    /** A line that brought goods into the shop or took them out of it. */
    struct Movement {
        QDateTime at;
        QString bh;
        int idbh;
        const Document *document;
        const Line *line;
        int came; // pieces that came into the shop; negative if they left it

        /** Returns what movements are sorted by. Within a day that is the document's number and not its time, which
         * changes whenever the document is saved again. */
        std::tuple<QDate, QString, int> place() const
        {
            return {document->kind->types == u"期初库存" ? QDate() : at.date(), bh, idbh};
        }
    };
    using Filter = std::function<bool(const Movement &)>;

    struct CashKind {
        QString types;
        bool income, receivable; // whether money comes in; whether it changes the party's receivable, not its payable
        int value, money;        // that balance changes by value * Cash::value + money * Cash::money
    };
    struct Cash {
        const CashKind *kind;
        QString party;
        Decimal value, money;
        QDateTime at;
    };
    struct Balance {
        QString party;
        Decimal amount;
        QDateTime at;
    };

    std::map<QString, Document> documents; // goods documents by their numbers
    Document openingStock = {};
    std::map<QString, Cash> cash; // cash documents by their numbers
    Decimal openingCash;
    QDateTime cashOpenedAt;
    std::vector<Balance> openingBalances[2]; // [false]: payables, [true]: receivables
    std::map<QString, Decimal> catalogue;    // each product's purchase price

    std::vector<Movement> movements(const Filter &filter) const // from the oldest to the latest
    {
        std::vector<Movement> all;
        const auto add = [&](const QString &bh, const Document &document) {
            for (int idbh = 0; const Line &line : document.lines) {
                const int came = document.kind->bringsGoods() ? line.pieces : -line.pieces;
                if (const Movement movement{document.at, bh, ++idbh, &document, &line, came}; filter(movement))
                    all.push_back(movement);
            }
        };
        if (openingStock.kind)
            add(u"期初库存"_s, openingStock);
        for (const auto &[bh, document] : documents)
            add(bh, document);
        std::ranges::sort(all, {}, &Movement::place);
        return all;
    }
    static Filter of(const QString &product)
    {
        return [=](const Movement &movement) { return movement.line->spmc == product; };
    }

    int stock(const Filter &filter) const
    {
        int pieces = 0;
        for (const Movement &movement : movements(filter))
            pieces += movement.came;
        return pieces;
    }
    /** Returns what the stock is worth: the latest purchases that it can come from, each at its own price. Goods that
     * were sent back are the last ones that were bought at that price. They count only if no others are left. */
    Decimal worth(const Filter &filter) const
    {
        auto all = movements(filter);
        std::erase_if(all, [](const Movement &movement) { return movement.document->kind->sells; });
        std::vector<int> gone(all.size()); // of each purchase, the pieces that were sent back
        for (size_t back = 0; back < all.size(); ++back)
            for (size_t i = back; i-- > 0 && all[back].came < 0;)
                if (all[i].came > 0 && all[i].line->price == all[back].line->price) {
                    const int pieces = std::min(all[i].came, -all[back].came);
                    all[i].came -= pieces;
                    all[back].came += pieces;
                    gone[i] += pieces;
                }
        Decimal worth;
        int left = stock(filter);
        for (const bool wentBack : {false, true})
            for (size_t i = all.size(); i-- > 0 && left > 0;) {
                const int pieces = std::min(left, wentBack ? gone[i] : std::max(all[i].came, 0));
                worth += pieces * all[i].line->price;
                left -= pieces;
            }
        return worth;
    }
    Decimal cost(const QString &product) const // of one piece
    {
        const int inStock = stock(of(product));
        const auto bought = catalogue.find(product);
        return inStock > 0 ? worth(of(product)) / inStock : bought == catalogue.end() ? 0 : bought->second;
    }
    /** Returns the line of the latest sale of the product to the customer, or null. With `given` only gifts count,
     * whose price is 0; without it, only the others. */
    const Line *lastSale(const QString &product, const QString &customer, bool given = false) const
    {
        const auto sales = movements([&](const Movement &movement) {
            return movement.document->kind->types == u"销售" && movement.document->party == customer &&
                   movement.line->spmc == product && movement.line->price.isZero() == given;
        });
        return sales.empty() ? nullptr : sales.back().line;
    }
};

inline const Trade::Kind tradeKinds[] = {
    {u"销售"_s, true, false, openEntry<w_ware_sales>, openEditor<w_ware_sales_modify>},
    {u"销售退货"_s, true, true, openEntry<w_ware_sales_reback>, openEditor<w_ware_sales_reback_modify>},
    {u"进货"_s, false, false, openEntry<w_ware_stock>, openEditor<w_ware_stock_modify>},
    {u"库存退货"_s, false, true, openEntry<w_ware_stock_reback>, openEditor<w_ware_stock_reback_modify>},
    {u"期初库存"_s, false, false, openEntry<w_ware_stock_setvalue>, nullptr},
};

inline const Trade::CashKind cashKinds[] = {
    {u"营业收入"_s, true, true, 1, -1},   {u"其他收入"_s, true, true, 1, -1},   {u"收回欠款"_s, true, true, 0, -1},
    {u"预收货款"_s, true, true, 0, -1},   {u"借入款项"_s, true, false, 0, 1},   {u"营业费用"_s, false, false, 1, -1},
    {u"其他费用"_s, false, false, 1, -1}, {u"支付欠款"_s, false, false, 0, -1}, {u"预付货款"_s, false, false, 0, -1},
    {u"借出款项"_s, false, true, 0, 1},
};

/** Enters and changes documents at random through the windows, over some months, and records them in `trade`. */
struct TradeTest : GoodsTest {
    using GoodsTest::refused; // public here: recounts decide how questions are answered
    int pick(int from, int to) { return std::uniform_int_distribution(from, to)(random); }
    bool chance(int percent) { return pick(1, 100) <= percent; }
    /** Returns an amount with that many decimal places. most is the largest one without its point: 30000 for 300.00. */
    Decimal pickAmount(int most, int places) { return Decimal(pick(0, most)) / Decimal(qint64(std::pow(10, places))); }

    void happen() // enters or changes something at random
    {
        now = chance(80) ? now.addSecs(10) : now.addDays(pick(1, 9));
        if (const int what = pick(1, 100); what <= 10)
            openBooks();
        else if (what <= 35)
            trade.cash.empty() || chance(60) ? enterCash() : changeCash();
        else
            trade.documents.empty() || chance(60) ? enterDocument() : changeDocument();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }

    std::mt19937 random{20240307};
    Trade trade;

private:
    QString anyParty() { return (chance(50) ? u"客户%1"_s : u"供货商%1"_s).arg(pick(1, 4)); }
    static Decimal numberIn(QWidget *window, int row, const QString &column)
    {
        return control<DataWindow>(window, "dw_1")->store().number(row, column).value_or(0);
    }
    /** Updates trade.catalogue from a document that was just saved. Only a product's latest purchase sets its price. */
    void noteCatalogue(Trade::Document &document)
    {
        for (Trade::Line &line : document.lines) {
            if (std::exchange(line.isKnown, true))
                continue;
            Decimal &price = trade.catalogue[line.spmc];
            const auto bought = trade.movements([&](const Trade::Movement &other) {
                return !other.document->kind->sells && other.line->spmc == line.spmc;
            });
            if (line.updatesCataloguePrice && bought.back().document == &document)
                price = line.price;
        }
    }
    void openBooks();
    void openBalances(bool receivable);
    void enterCash();
    void changeCash();
    void saveCash(QWidget *window, const QString &bh, Trade::Cash document);
    void enterDocument();
    void changeDocument();
    void addRandomLine(QWidget *window, Trade::Document &document);
    void pay(QWidget *window, Trade::Document &document);
    void save(QWidget *window, const QString &bh, Trade::Document document);
};

inline void TradeTest::addRandomLine(QWidget *window, Trade::Document &document)
{
    const Trade::Kind &kind = *document.kind;
    const QString quantity = kind.sells ? u"xssl"_s : u"jhsl"_s, price = kind.sells ? u"spsj"_s : u"spjj"_s;
    const QString product = u"商品%1"_s.arg(pick(1, 6));
    press(window, "cb_1");
    const DataStore &rows = control<DataWindow>(window, "dw_1")->store();
    const int row = rows.rowCount() - 1;
    type(window, row, u"spmc"_s, product);

    if (trade.catalogue.contains(product)) {
        const Trade::Line *before = trade.lastSale(product, document.party);
        if (!before && kind.isReturn)
            before = trade.lastSale(product, document.party, true);
        if (!kind.sells) {
            EXPECT_EQ(numberIn(window, row, price), trade.catalogue[product]);
        } else {
            EXPECT_EQ(numberIn(window, row, price), before ? before->price : 0);
            EXPECT_EQ(numberIn(window, row, u"xscb"_s), !kind.isReturn ? trade.cost(product).rounded(6)
                                                        : before       ? before->cost
                                                                       : trade.catalogue[product]);
        }
    }

    const int pieces = pick(1, 9);
    type(window, row, quantity, QString::number(pieces));
    const bool isPriced = chance(70);
    if (isPriced)
        type(window, row, price, pickAmount(20000, 3).toString());
    if (chance(30))
        type(window, row, u"mdmc"_s, u"门店"_s);
    for (int i = pick(0, 3); i > 0; --i) // reporting an unchanged cell again must change nothing
        emit control<DataWindow>(window, "dw_1")->itemChanged(row, quantity);
    const auto text = [&](const QString &column) { return rows.text(row, column); };
    document.lines.push_back({product, text(u"spbh"_s), text(u"ggxh"_s), text(u"spys"_s), text(u"mdmc"_s), pieces,
                              numberIn(window, row, price), kind.sells ? numberIn(window, row, u"xscb"_s) : 0,
                              !kind.sells && (isPriced || kind.types == u"进货")});
}

inline void TradeTest::pay(QWidget *window, Trade::Document &document)
{
    document.paid = chance(40) ? document.value() : chance(30) ? 0 : pickAmount(30000, 2);
    control<QLineEdit>(window, "sle_1")->setText(document.paid.toString());
}

inline void TradeTest::save(QWidget *window, const QString &bh, Trade::Document document)
{
    document.at = QDateTime(control<uo_comctl_datetime>(window, "uo_1")->date(), now.time());
    press(window, "cb_3");
    ASSERT_FALSE(window->isVisible()) << takeTexts().join(u" / "_s).toStdString();
    trade.documents[bh] = document;
    noteCatalogue(trade.documents[bh]);
}

inline void TradeTest::enterDocument()
{
    Trade::Document document{&tradeKinds[pick(0, 3)], {}, {}, 0, now};
    document.party = (document.kind->sells ? u"客户%1"_s : u"供货商%1"_s).arg(pick(1, 4));
    Window *window = document.kind->entry();
    control<QComboBox>(window, "ddlb_1")->setCurrentText(document.party);
    for (int i = pick(1, 4); i > 0; --i)
        addRandomLine(window, document);
    pay(window, document);
    save(window, control<QLabel>(window, "st_4")->text().section(u' ', -1), document);
}

inline void TradeTest::changeDocument()
{
    auto chosen = std::next(trade.documents.begin(), pick(0, int(trade.documents.size()) - 1));
    auto [bh, document] = *chosen;
    Window *window = document.kind->editor(bh);
    if (chance(30)) { // saved again unchanged, it leaves the books as they are, whatever the catalogue says by now
        sql(u"UPDATE commod SET spbh = '%1', spys = '彩', ggxh = '--'"_s.arg(bh));
        const QStringList before = books();
        const QDateTime present = std::exchange(now, document.at);
        save(window, bh, document);
        EXPECT_EQ(books(), before);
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
    if (chance(20)) {
        auto *day = control<uo_comctl_datetime>(window, "uo_1");
        day->setDate(day->date().addDays(-pick(1, 40)));
    }
    if (chance(30)) {
        document.party = (document.kind->sells ? u"客户%1"_s : u"供货商%1"_s).arg(pick(1, 4));
        control<QComboBox>(window, "ddlb_1")->setCurrentText(document.party);
    }
    if (chance(50))
        pay(window, document);
    if (chance(15)) { // the operator closes the window without saving
        refused.insert(u"正在编辑的单据尚未保存，是否保存?"_s);
        EXPECT_TRUE(window->close());
        refused.erase(u"正在编辑的单据尚未保存，是否保存?"_s);
        return;
    }
    save(window, bh, document);
}

inline void TradeTest::openBooks()
{
    if (!trade.openingStock.kind) {
        trade.openingStock = {&tradeKinds[4], {}, {}, 0, now};
        Window *window = trade.openingStock.kind->entry();
        for (int i = 0; i < 3; ++i)
            addRandomLine(window, trade.openingStock);
        press(window, "cb_3");
        ASSERT_FALSE(window->isVisible()) << takeTexts().join(u" / "_s).toStdString();
        noteCatalogue(trade.openingStock);
    } else if (chance(10)) {
        press(trade.openingStock.kind->entry(), "cb_3"); // saved again unchanged, it must change nothing
    } else if (chance(30)) {
        trade.openingCash = pickAmount(30000, 2);
        if (!trade.cashOpenedAt.isValid())
            trade.cashOpenedAt = now;
        auto *window = openWindow<w_finance_income_setvalue>();
        control<QLineEdit>(window, "account_rec")->setText(trade.openingCash.toString());
        press(window, "cb_1");
    } else {
        openBalances(chance(50));
    }
}

inline void TradeTest::openBalances(bool receivable)
{
    std::vector<Trade::Balance> &balances = trade.openingBalances[receivable];
    Window *window = receivable ? openEntry<w_report_cred_temp>() : openEntry<w_report_debt_temp>();
    const int row = pick(0, int(balances.size()));
    if (row < int(balances.size()) && chance(50)) {
        control<DataWindow>(window, "dw_1")->setCurrent(row);
        press(window, "cb_2");
        balances.erase(balances.begin() + row);
    } else {
        if (row == int(balances.size())) {
            press(window, "cb_1");
            balances.push_back({anyParty(), 0, control<DataWindow>(window, "dw_1")->store().moment(row, u"rq"_s)});
            type(window, row, u"khmc"_s, balances.back().party);
        }
        balances[size_t(row)].amount = pickAmount(30000, 2);
        type(window, row, u"ready_money"_s, balances[size_t(row)].amount.toString());
    }
    press(window, "cb_3");
}

inline void TradeTest::saveCash(QWidget *window, const QString &bh, Trade::Cash document)
{
    fillCash(window, document.kind->types, document.party, document.value.toString(), document.money.toString());
    press(window, "cb_1");
    ASSERT_FALSE(window->isVisible()) << takeTexts().join(u" / "_s).toStdString();
    if (document.value.isZero())
        document.value = document.money;
    trade.cash[bh] = document;
}

inline void TradeTest::enterCash()
{
    const Trade::CashKind &kind = cashKinds[pick(0, 9)];
    Window *window = kind.income ? openEntry<w_finance_income>() : openEntry<w_finance_outlay>();
    const Decimal value = chance(30) ? 0 : pickAmount(30000, 2);
    saveCash(window, control<QGroupBox>(window, "gb_1")->title().section(u' ', -1),
             {&kind, anyParty(), value, pickAmount(30000, 2), now});
}

inline void TradeTest::changeCash()
{
    auto [bh, document] = *std::next(trade.cash.begin(), pick(0, int(trade.cash.size()) - 1));
    Window *window = documentKind(document.kind->types)->edit(bh);
    if (chance(30)) { // saved again unchanged, it leaves the books as they are
        const QStringList before = books();
        saveCash(window, bh, document);
        EXPECT_EQ(books(), before);
        return;
    }
    document.kind = &cashKinds[document.kind->income ? pick(0, 4) : pick(5, 9)];
    document.party = anyParty();
    document.money = pickAmount(30000, 2);
    saveCash(window, bh, document);
}
