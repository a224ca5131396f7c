#include "support/lists.h"
#include "temp/picklist.h"
#include "temp/w_sptm_query.h"
#include "trading/documenteditor.h"
#include "trading/documententry.h"
#include "trading/goods.h"
#include "trading/w_ware_sales.h"
#include <random>

/** Enters and changes goods documents at random: scans, types, corrects and saves in any order. `bill` lists what the
 * open document must hold. */
struct HurriedOperatorTest : GoodsTest {
    struct Line {
        QString spmc = {};    // empty while an unknown barcode waits for its product's name
        QString price = {};   // the typed price, if any
        bool isBegun = false; // just added as a copy of the line above: the next product replaces it
        QString sptm = {};    // the scanned barcode, if any
    };
    using Bill = std::vector<Line>;
    struct Kind {
        QString table, price;
        bool copiesLine, hasScanner, catalogsBarcodes;
        Window *(*entry)(), *(*editor)(const QString &);
    };
    static const Kind kinds[];

    HurriedOperatorTest();
    void act();
    void compare();

    void scan();
    void scanInWindow();
    void nameProduct();
    void addLine();
    void rename(Line &line);
    void correctName();
    void typePrice();
    void passName();
    void deleteLine();
    void nameCustomer();
    void save();
    void openNext();

    int pick(int from, int to) { return std::uniform_int_distribution(from, to)(random); }
    bool chance(int percent) { return pick(1, 100) <= percent; }
    template <class List> const auto &oneOf(const List &list)
    {
        return *std::next(std::begin(list), pick(0, int(std::size(list)) - 1));
    }
    DataWindow *list() const { return control<DataWindow>(window, "dw_1"); }
    void activate() { ASSERT_TRUE(bringToFront(window)); }
    Line &goToLine(const QString &column)
    {
        const int row = pick(0, int(bill.size()) - 1);
        list()->setFocus();
        list()->setCurrent(row, column);
        return bill[size_t(row)];
    }
    void goToField(Qt::Key letter) { QTest::keyClick(window, letter, Qt::AltModifier); }
    void enter(const QString &text)
    {
        typeText(text);
        pressKey(Qt::Key_Return);
        activate();
    }
    Line *lineHere() // the current line, or null
    {
        const int row = list()->currentRow();
        return row >= 0 && row < int(bill.size()) ? &bill[size_t(row)] : nullptr;
    }
    void put(const Line &line)
    {
        if (Line *here = lineHere(); here && here->isBegun)
            *here = line;
        else
            bill.push_back(line);
    }
    QString newName() { return u"新货%1号"_s.arg(++newNames); }
    QString newBarcode();
    Line nextScan(int unknown); // how often the barcode is an unknown one, in percent

    std::mt19937 random{unsigned(testing::UnitTest::GetInstance()->random_seed())};
    int newNames = 0, newBarcodes = 0;
    std::map<QString, QString> products; // their names by barcode
    const Kind *kind = nullptr;
    Window *window = nullptr;
    QString edited; // the number of the stored document that is open; empty for a new one
    Bill bill;
    std::map<QString, std::pair<const Kind *, Bill>> documents;
};

const HurriedOperatorTest::Kind HurriedOperatorTest::kinds[]{
    {u"ware_sales"_s, u"spsj"_s, true, true, false, openEntry<w_ware_sales>, openEditor<w_ware_sales_modify>},
    {u"ware_sales"_s, u"spsj"_s, false, true, false, openEntry<w_ware_sales_reback>,
     openEditor<w_ware_sales_reback_modify>},
    {u"ware_stock"_s, u"spjj"_s, true, false, true, openEntry<w_ware_stock>, openEditor<w_ware_stock_modify>},
    {u"ware_stock"_s, u"spjj"_s, false, false, false, openEntry<w_ware_stock_reback>,
     openEditor<w_ware_stock_reback_modify>},
};

HurriedOperatorTest::HurriedOperatorTest()
{
    const std::tuple<QString, QString, QString> catalogue[]{{u"糖"_s, u"T1"_s, u"6900000000017"_s},
                                                            {u"红茶"_s, u"H1"_s, u"69000024"_s},
                                                            {u"杯"_s, u"B1"_s, u"6900000000031"_s},
                                                            {u"杯"_s, u"B2"_s, u"6900000000048"_s}};
    for (const auto &[spmc, spbh, sptm] : catalogue) {
        sql(u"INSERT INTO commod (spmc, spbh, spjj, spsj1) VALUES (?, ?, 3, 4)"_s, spmc, spbh);
        sql(u"INSERT INTO commod_sptm (sptm, spmc, spbh) VALUES (?, ?, ?)"_s, sptm, spmc, spbh);
        products[sptm] = spmc;
    }
    const QString onlyNumber = newBarcode();
    sql(u"INSERT INTO commod (spmc, spbh, spjj, spsj1) VALUES ('盐', ?, 3, 4)"_s, onlyNumber);
    products[onlyNumber] = u"盐"_s;
    openNext();
}

/** Returns a valid barcode that is unknown until a purchase adds it to the catalogue. */
QString HurriedOperatorTest::newBarcode()
{
    const QString digits = QString::number(690'001'000'000 + ++newBarcodes);
    int sum = 0;
    for (int weight = 1; const QChar digit : digits)
        sum += std::exchange(weight, 4 - weight) * digit.digitValue();
    return digits + QString::number((10 - sum % 10) % 10);
}

HurriedOperatorTest::Line HurriedOperatorTest::nextScan(int unknown)
{
    if (chance(unknown))
        return {.sptm = newBarcode()};
    const auto &[sptm, spmc] = oneOf(products);
    return {.spmc = spmc, .sptm = sptm};
}

/** Scans a barcode, known or unknown, into any field or cell, sometimes right behind a name that is being typed. The
 * product must get its line, and the field must keep its text. */
void HurriedOperatorTest::scan()
{
    if (const int place = pick(0, 13); place < 5)
        goToField(std::array{Qt::Key_K, Qt::Key_R, Qt::Key_B, Qt::Key_J, Qt::Key_O}[size_t(place)]);
    else if (place < 6)
        control<QPushButton>(window, "cb_3")->setFocus();
    else if (place < 12 && !bill.empty())
        goToLine(oneOf(QStringList{u"spmc"_s, u"spmc"_s, u"ggxh"_s, u"ggdw"_s, u"spys"_s, u"mdmc"_s, u"spbh"_s,
                                   u"sptm"_s, u"spdemo"_s, kind->price}));
    const QWidget *field = QApplication::focusWidget();
    const QString there = list()->isAncestorOf(field) ? list()->currentColumn() : field->objectName();
    if (there == u"spmc" && chance(50)) {
        const QString name = newName();
        composeText(u"xin"_s, name);
        if (Line *line = lineHere()) {
            line->spmc = name;
            line->isBegun = false;
        } else {
            bill.push_back({name});
        }
    }
    const bool keepsNumbers = QStringList{u"sle_2"_s, u"spbh"_s, u"sptm"_s, u"spdemo"_s}.contains(there);
    const Line scanned = nextScan(keepsNumbers ? 0 : 30);
    put(scanned);
    scanText(scanned.sptm, oneOf(std::array{Qt::Key_Return, Qt::Key_Tab}));
    activate();
    EXPECT_TRUE(list()->isAncestorOf(QApplication::focusWidget()));
}

void HurriedOperatorTest::scanInWindow()
{
    if (!kind->hasScanner)
        return;
    const Line scanned = nextScan(30);
    put(scanned);
    whenShown<w_sptm_query>([sptm = scanned.sptm](w_sptm_query *scanner) {
        EXPECT_TRUE(QTest::qWaitForWindowActive(scanner));
        auto *barcode = control<QLineEdit>(scanner, "sle_1");
        QTest::keyClicks(barcode, sptm);
        QTest::keyClick(barcode, Qt::Key_Return);
        scanner->close();
    });
    press(window, "cb_5");
    activate();
}

void HurriedOperatorTest::addLine()
{
    list()->setFocus();
    chance(50) ? pressKey(Qt::Key_Tab) : press(window, "cb_1");
    if (kind->copiesLine && !bill.empty()) {
        bill.push_back({bill.back().spmc});
        bill.back().isBegun = true;
    }
}

void HurriedOperatorTest::nameProduct()
{
    addLine();
    const QString typed = oneOf(QStringList{u"糖"_s, u"茶"_s, u"杯"_s, newName()});
    put({.spmc = typed == u"茶" ? u"红茶"_s : typed});
    if (typed == u"茶" || typed == u"杯") // a part of a name, and the name of two products
        whenShown<w_ware_stock_spmc_find>([](QWidget *products) {
            EXPECT_TRUE(QTest::qWaitForWindowActive(products)); // the operator sees the list before he presses Enter
            QTest::keyClick(products, Qt::Key_Return);
        });
    enter(typed);
}

void HurriedOperatorTest::rename(Line &line)
{
    list()->setFocus();
    list()->setCurrent(int(&line - bill.data()), u"spmc"_s);
    line.isBegun = false;
    line.spmc = chance(70) ? newName() : u"糖"_s;
    if (line.spmc == u"糖") // brings its own price; a new product keeps the typed one
        line.price.clear();
    enter(line.spmc);
}

void HurriedOperatorTest::correctName()
{
    if (!bill.empty())
        rename(goToLine(u"spmc"_s));
}

void HurriedOperatorTest::typePrice()
{
    if (bill.empty())
        return;
    Line &line = goToLine(kind->price);
    line.isBegun = false;
    const auto shown = list()->store().number(list()->currentRow(), kind->price);
    line.price = shown && chance(50) ? shown->toString() : QString::number(pick(1, 999));
    enter(line.price);
}

void HurriedOperatorTest::passName()
{
    if (bill.empty())
        return;
    Line &line = goToLine(u"spmc"_s);
    if (line.spmc.isEmpty())
        return;
    line.isBegun = false;
    pressKey(Qt::Key_Return);
}

void HurriedOperatorTest::deleteLine()
{
    if (bill.empty())
        return;
    const Line &line = goToLine(u"spmc"_s);
    bill.erase(bill.begin() + (&line - bill.data()));
    press(window, "cb_2");
}

void HurriedOperatorTest::nameCustomer()
{
    list()->setFocus(); // so that Alt+K enters the party's field anew and selects the name
    goToField(Qt::Key_K);
    enter(oneOf(QStringList{u"甲"_s, u"乙"_s, u"丙"_s}));
}

void HurriedOperatorTest::openNext()
{
    edited.clear();
    if (documents.empty() || chance(50)) {
        kind = &oneOf(kinds);
        window = kind->entry();
        bill.clear();
        activate();
        nameCustomer();
    } else {
        const auto document = std::next(documents.begin(), pick(0, int(documents.size()) - 1));
        edited = document->first;
        std::tie(kind, bill) = document->second;
        window = kind->editor(edited);
        sql(u"UPDATE commod SET spys = ?"_s, edited); // saving the document must not bring old colours back
    }
    activate();
}

void HurriedOperatorTest::save()
{
    for (Line &line : bill)
        if (line.spmc.isEmpty())
            rename(line);
    compare();
    if (bill.empty())
        return;
    chance(50) ? refused.erase(u"是否继续录入新单据?"_s) : refused.insert(u"是否继续录入新单据?"_s).second;
    const QString bh = edited.isEmpty() ? control<QLabel>(window, "st_4")->text().section(u' ', -1) : edited;
    press(window, "cb_3");
    QStringList names;
    for (Line &line : bill) {
        names << line.spmc;
        line.isBegun = false;
        if (kind->catalogsBarcodes && !line.sptm.isEmpty())
            products.emplace(line.sptm, line.spmc);
    }
    EXPECT_EQ(stored(u"spmc"_s, u"%1 WHERE bh = '%2' ORDER BY idbh"_s.arg(kind->table, bh)), names);
    if (!edited.isEmpty()) {
        EXPECT_EQ(stored(u"spmc"_s, u"commod WHERE spys <> '%1' AND spmc NOT LIKE '新货%'"_s.arg(edited)),
                  QStringList());
    }
    documents[bh] = {kind, std::exchange(bill, {})};
    window->isVisible() ? activate() : openNext();
}

void HurriedOperatorTest::compare()
{
    const DataStore &rows = list()->store();
    QStringList shown, expected;
    for (int row = 0; row < rows.rowCount(); ++row)
        if (!rows.text(row, u"spmc"_s).isEmpty() || rows.text(row, u"sptm"_s) != u"--")
            shown << rows.text(row, u"spmc"_s);
    for (const Line &line : bill)
        expected << line.spmc;
    ASSERT_EQ(shown, expected);
    for (int row = 0; const Line &line : bill) {
        if (!line.price.isEmpty()) {
            EXPECT_EQ(rows.number(row, kind->price), Decimal::parse(line.price)) << line.spmc.toStdString();
        }
        ++row;
    }
    EXPECT_FALSE(shownRows(window, "dw_1", u"ggxh ggdw spys mdmc spdemo"_s).join(u' ').contains(u"69000"_s));
    EXPECT_FALSE(control<QComboBox>(window, "ddlb_1")->currentText().contains(u"69000"_s));
    EXPECT_FALSE(control<QLineEdit>(window, "sle_2")->text().contains(u"69000"_s));
}

void HurriedOperatorTest::act()
{
    using Step = void (HurriedOperatorTest::*)();
    using T = HurriedOperatorTest;
    static constexpr std::pair<const char *, Step> steps[]{
        {"scan", &T::scan},
        {"scan", &T::scan},
        {"scan", &T::scan},
        {"scan in the window", &T::scanInWindow},
        {"name", &T::nameProduct},
        {"add", &T::addLine},
        {"correct", &T::correctName},
        {"price", &T::typePrice},
        {"pass", &T::passName},
        {"delete", &T::deleteLine},
        {"customer", &T::nameCustomer},
        {"save", &T::save},
    };
    const auto &[name, step] = oneOf(steps);
    SCOPED_TRACE(name);
    (this->*step)();
    compare();
}

/** Takes other steps in each run with --gtest_shuffle; add --gtest_repeat=10 for ten runs. */
TEST_F(HurriedOperatorTest, HasOnTheBillWhatWasScannedAndNamed)
{
    for (int step = 0; step < 300 && !HasFailure(); ++step) {
        SCOPED_TRACE(step);
        act();
    }
}
