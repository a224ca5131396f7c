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
    resize(1200, 640); // room for all columns, if the screen is wide enough

    // dw_ware_sales or dw_ware_stock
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
        list->setFocus(); // the operator continues there if he doesn't save after all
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
    connect(list, &DataWindow::newRowWanted, this, &GoodsWindow::addLine);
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

/** Returns the column of the list that the field belongs to, or "" for a field outside the list. */
QString GoodsWindow::columnNameOf(const QLineEdit &field) const
{
    return list->isAncestorOf(&field) ? list->currentColumn() : QString();
}

bool GoodsWindow::keepsBarcode(const QLineEdit &field, const FoundProduct &scanned) const
{
    // A barcode of fewer than 8 characters is expected only where names are typed. Elsewhere it is a number or a text.
    const bool isDay = qobject_cast<const DateBox *>(&field) && field.hasAcceptableInput(),
               isTooShort = scanned.sptm.size() < 8 && !qobject_cast<const NameBox *>(field.parentWidget());
    // An unknown barcode may be the number of a parcel, or belong to the product of this line.
    const QStringList keepUnknown{u"spbh"_s, u"sptm"_s, u"spdemo"_s};
    return isOffered(field) || isDay || isTooShort ||
           (scanned.spmc.isEmpty() && keepUnknown.contains(columnNameOf(field)));
}

/**
 * Removes a barcode in front of the cursor. The field keeps what the operator typed before the scan. If he typed
 * nothing, it gets back its former text.
 */
void GoodsWindow::removeBarcode(QLineEdit &field, const QString &sptm)
{
    field.setText(field.text().remove(field.cursorPosition() - sptm.size(), sptm.size()));
    field.setModified(true);
    // A number in the column of names is a quantity that was typed before its product was scanned. It is dropped.
    const bool isQuantity = columnNameOf(field) == u"spmc" && typedNumber(field.text()) && !isOffered(field);
    const bool isMoney = qobject_cast<NumberBox *>(&field) && columnNameOf(field) != kind.side.quantity;
    // A carton's barcode is that of its goods behind a 0. Except where money is typed, a 0 that remains was scanned,
    // too.
    const bool isNought = field.text() == u"0" && !isMoney;
    if (!holdsNothingNew(field) && !isQuantity && !isNought)
        return trim(field);
    restoreText(field);
    // The former text may be one that was refused, such as "3.5612345678907", and would be refused again after each
    // scan. If it ends with the barcode scanned now, the 3.5 stays. Otherwise the cell gets back its value.
    if (list->isAncestorOf(&field) && !field.hasAcceptableInput()) {
        const QString refused = field.text(), typed = refused.endsWith(sptm) ? refused.chopped(sptm.size()) : QString();
        const QModelIndex cell = rows.index(list->currentRow(), rows.columnOf(list->currentColumn()));
        field.setText(typedNumber(typed) ? typed : cell.data(Qt::EditRole).toString());
    }
}

/**
 * A scanner types wherever the cursor stands. Removes its barcode from the field and gives the product a line of its
 * own. Returns false if the field holds no barcode, or one that belongs there.
 */
bool GoodsWindow::handleTypedText(QLineEdit &field)
{
    const auto scanned =
        field.isModified() ? scannedProduct(field.text().left(field.cursorPosition())) : std::optional<FoundProduct>();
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

/**
 * Puts what is typed while no text field has the focus into a line of its own. An example is a barcode that is scanned
 * after Enter in the money field, which leads to the save button.
 */
void GoodsWindow::keyPressEvent(QKeyEvent *event)
{
    // The list passes on a key even if it has opened a cell.
    if (!isCharacter(*event) || list->isAncestorOf(focusWidget()))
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
    acceptText(); // throws InvalidText if a cell's text makes no sense; no line is added then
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
    lines.complete(row, column, party());
    linesChanged();
}

void GoodsWindow::enterPressed(int row, const QString &column, bool typed)
{
    if (column == u"spmc") {
        // If several products share a name, the operator may type it again to choose another one.
        if (const QString name = rows.text(row, column);
            (typed || !lines.hasProduct(row)) && needsProductChoice(name)) {
            if (const auto product = chooseProduct(name, rows.text(row, u"spbh"_s)))
                takeProduct(*product);
            else if (name.isEmpty())
                return; // a typed name is accepted without a choice, an empty one isn't
        }
        lines.confirm(row, party());
        linesChanged();
    }
    list->nextColumn();
}

void GoodsWindow::takeProduct(const FoundProduct &product)
{
    lines.take(list->currentRow(), product, GoodsLines::Picked, party());
    linesChanged();
}

/**
 * Moves to the name of a line for the next product: the current line if it waits for one, otherwise a new one. What was
 * copied there from the line above is cleared; what the operator has typed stays.
 */
void GoodsWindow::goToFreeLine()
{
    if (!lines.isWaiting(list->currentRow()))
        acceptText(); // also deletes lines that were added and left empty
    list->setCurrent(lines.addForScan(list->currentRow()), u"spmc"_s);
}

void GoodsWindow::takeScannedProduct(const FoundProduct &product)
{
    goToFreeLine();
    const int row = list->currentRow();
    if (product.spmc.isEmpty()) { // the barcode is unknown: the operator enters the product in its line
        rows.setItem(row, u"sptm"_s, product.sptm);
        lines.complete(row, u"sptm"_s, party());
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
    asRead = storedTexts(bh); // before the lines, so that the save also notices a change made in between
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
