#include "trading/goodswindow.h"
#include "finance/operator.h"
#include "finance/uo_comctl_datetime.h"
#include "runtime/fields.h"
#include "runtime/hintline.h"
#include "runtime/messages.h"
#include "runtime/namebox.h"
#include "runtime/numberbox.h"
#include "runtime/sqlca.h"
#include "temp/products.h"
#include "trading/goodsdocument.h"
#include <QCoreApplication>
#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

GoodsWindow::GoodsWindow(const GoodsKind &kind)
    : kind(kind),
      list(add<DataWindow>("dw_1")),
      rows(list->store()),
      lines(kind, rows),
      day(add<uo_comctl_datetime>("uo_1")),
      hint(add<HintLine>("st_2", kind.words.newNames)),
      total(add<QLabel>("st_10")),
      header(new QHBoxLayout),
      footer(new QHBoxLayout)
{
    setWindowTitle(kind.words.title);
    unsavedTitle = kind.words.closingTitle;
    resize(1200, 640); // all columns, where the screen has room for them
    list->setDataObject(u"dw_"_s + kind.side.lines);
    rows.setInitial(kind.side.quantity, kind.newQuantity);
    for (const QString &column : kind.side.secret)
        list->setColumnVisible(column, !costPricesHidden());

    QFont large = font();
    large.setPointSizeF(large.pointSizeF() * 1.5);
    large.setBold(true);
    total->setFont(large);
    total->setMinimumWidth(QFontMetrics(large).horizontalAdvance(u"1,000,000.00"_s));

    buttons = new QHBoxLayout;
    addButton("cb_1", "add", u"添加(&A)"_s, [this] { addLine(); });
    addButton("cb_2", "delete", u"删除(&D)"_s, [this] { deleteLine(); });
    buttons->addStretch();
    saveButton = addButton("cb_3", "save", u"保存(&S)"_s, [this] {
        list->setFocus(); // whoever doesn't save after all goes on there
        saveAndClose();
    });
    addClose("cb_4");
    hint->setMinimumHeight(2 * fontMetrics().lineSpacing()); // the longest hints take two lines
    auto *layout = new QVBoxLayout(this);
    layout->addLayout(header);
    layout->addWidget(list, 1);
    layout->addWidget(hint);
    layout->addLayout(footer);
    layout->addLayout(buttons);

    connect(list, &DataWindow::itemChanged, this, &GoodsWindow::complete);
    connect(list, &DataWindow::itemRetyped, this, [this](int row, const QString &column) {
        if (column == u"spmc")
            lines.retype(row);
    });
    connect(list, &DataWindow::enterPressed, this, &GoodsWindow::enterPressed);
    connect(list, &DataWindow::tabPressed, this, &GoodsWindow::addLine);
    connect(list, &DataWindow::columnHovered, this, [this](const QString &column) {
        if (const ColumnHelp *found = help(column); found && !found->hint.isEmpty())
            hint->say(found->hint);
    });
    connect(list, &DataWindow::doubleClicked, this, [this](int row, const QString &column) {
        if (const ColumnHelp *found = help(column); found && found->choose && row >= 0)
            if (const auto chosen = found->choose(rows.text(row, u"spmc"_s))) {
                rows.setItem(row, column, *chosen);
                complete(row, column);
            }
    });
}

/** Of the list; none: the field is beside it. */
QString GoodsWindow::columnOf(const QLineEdit &field) const
{
    return list->isAncestorOf(&field) ? list->currentColumn() : QString();
}

bool GoodsWindow::keepsBarcode(const QLineEdit &field, const ChosenProduct &scanned) const
{
    const bool isDay = qobject_cast<const DateBox *>(&field) && field.hasAcceptableInput(),
               isNumber = scanned.sptm.size() < 8 && !qobject_cast<const NameBox *>(field.parentWidget());
    // An unknown one may be what a parcel is found by, or belong to the product of the line.
    const QStringList unknown{u"spbh"_s, u"sptm"_s, u"spdemo"_s};
    return isOffered(field) || isDay || isNumber || (scanned.spmc.isEmpty() && unknown.contains(columnOf(field)));
}

/** The field keeps what was typed there before the barcode, or gets back what it held. */
void GoodsWindow::removeBarcode(QLineEdit &field, const QString &sptm)
{
    field.setText(field.text().remove(field.cursorPosition() - sptm.size(), sptm.size()));
    field.setModified(true);
    const bool isQuantity = // typed too early
        columnOf(field) == u"spmc" && typedNumber(field.text()) && !isOffered(field);
    const bool isPrice = qobject_cast<NumberBox *>(&field) && columnOf(field) != kind.side.quantity;
    const bool isNought = field.text() == u"0" && !isPrice; // a carton's code is that of its goods behind a 0
    if (!isAsNoted(field) && !isQuantity && !isNought)
        return trim(field);
    takeBack(field);
    if (list->isAncestorOf(&field) && !field.hasAcceptableInput()) { // refused before, and would be after each scan
        const QString refused = field.text(), typed = refused.endsWith(sptm) ? refused.chopped(sptm.size()) : QString();
        const QModelIndex cell = rows.index(list->currentRow(), rows.columnOf(list->currentColumn()));
        field.setText(typedNumber(typed) ? typed // the same scan: "3.5" stays
                                         : cell.data(Qt::EditRole).toString());
    }
}

/** A scanner types wherever the cursor stands, and the product gets its line. */
bool GoodsWindow::takesText(QLineEdit &field)
{
    const auto scanned =
        field.isModified() ? scannedProduct(field.text().left(field.cursorPosition())) : std::optional<ChosenProduct>();
    if (!scanned || keepsBarcode(field, *scanned))
        return false;
    removeBarcode(field, scanned->sptm);
    if (mayAddLine()) {
        list->acceptText();
        takeScannedProduct(*scanned);
        list->setFocus();
        hint->say(scanned->spmc.isEmpty() ? u"没有找到符合条形码的商品信息！"_s : kind.words.newNames);
        if (!scanned->spmc.isEmpty())
            list->nextColumn();
    }
    return true;
}

/** What is typed where no field is, as a barcode scanned after the payment, goes into a line of its own. */
void GoodsWindow::keyPressEvent(QKeyEvent *event)
{
    if (!isCharacter(*event) || list->isAncestorOf(focusWidget())) // a key that has opened a cell comes here, too
        return EditWindow::keyPressEvent(event);
    if (!mayAddLine())
        return;
    goToFreeLine();
    list->setFocus();
    QCoreApplication::sendEvent(focusWidget(), event);
}

const ColumnHelp *GoodsWindow::help(const QString &column) const
{
    for (const auto *columns : {&kind.words.help, &sharedHelp})
        for (const ColumnHelp &help : *columns)
            if (help.column == column)
                return &help;
    return nullptr;
}

void GoodsWindow::addLine()
{
    if (!mayAddLine())
        return;
    acceptText(); // nonsense leads back to its cell before there is another line
    list->setFocus();
    list->setCurrent(lines.add(), u"spmc"_s);
    linesChanged();
    hint->say(kind.words.newNames);
}

void GoodsWindow::deleteLine()
{
    list->deleteCurrentRow();
    linesChanged();
}

void GoodsWindow::linesChanged()
{
    const auto sum = lines.total();
    total->setText(sum ? sum->toString(2) : QString());
}

void GoodsWindow::complete(int row, const QString &column)
{
    lines.write(row, column, party());
    linesChanged();
}

void GoodsWindow::enterPressed(int row, const QString &column, bool typed)
{
    if (column == u"spmc") {
        // A name that is typed once more may mean another of the products that share it.
        if (const QString name = rows.text(row, column); (typed || !lines.isSettled(row)) && isPartOfProduct(name)) {
            if (const auto product = chooseProduct(name, rows.text(row, u"spbh"_s)))
                takeProduct(*product);
            else if (name.isEmpty())
                return;
        }
        lines.confirm(row, party());
        linesChanged();
    }
    list->nextColumn();
}

void GoodsWindow::takeProduct(const ChosenProduct &product)
{
    lines.take(list->currentRow(), product, GoodsLines::Picked, party());
    linesChanged();
}

/** To the one that waits for a product, or a new one. */
void GoodsWindow::goToFreeLine()
{
    if (!lines.isWaiting(list->currentRow()))
        acceptText(); // drops a line that was begun elsewhere
    list->setCurrent(lines.addForScan(list->currentRow()), u"spmc"_s);
}

void GoodsWindow::takeScannedProduct(const ChosenProduct &product)
{
    goToFreeLine();
    const int row = list->currentRow();
    if (product.spmc.isEmpty()) { // the barcode is unknown: its line waits until the operator names it
        rows.setItem(row, u"sptm"_s, product.sptm);
        lines.write(row, u"sptm"_s, party());
    } else {
        lines.take(row, product, GoodsLines::Scanned, party());
    }
    linesChanged();
}

bool GoodsWindow::maySave(const std::vector<CellCheck> &checks)
{
    return ask({}, u"是否确认保存单据?"_s, QMessageBox::Warning) && f_save_text(*list, kind.words.noLines, checks);
}

bool GoodsWindow::isChanged() const { return rows.isChanged(); }

void GoodsWindow::readLines(const QString &bh)
{
    asRead = storedTexts(bh); // first: what is stored after this is found out, not overwritten
    lines.read(bh);
    linesChanged();
}

void GoodsWindow::requireAsRead(const QString &bh) const
{
    if (storedTexts(bh) != asRead)
        throw StaleData();
}

void GoodsWindow::noteStored(const QString &bh)
{
    rows.resetUpdate();
    asRead = storedTexts(bh);
}
