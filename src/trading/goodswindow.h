#pragma once
#include "datawindow/datawindow.h"
#include "runtime/editwindow.h"
#include "trading/goodslines.h"

class HintLine;
class QLabel;
class uo_comctl_datetime;

/** A window in which goods are entered line by line: what all of them share, the opening stock included. */
class GoodsWindow : public EditWindow
{
    Q_OBJECT
public:
    void takeProduct(const ChosenProduct &product);        // into the current line
    void takeScannedProduct(const ChosenProduct &product); // into one of its own
    bool takesText(QLineEdit &field) override;

protected:
    explicit GoodsWindow(const GoodsKind &kind);
    bool isChanged() const override;
    void acceptText() override { list->acceptRows(); }
    void keyPressEvent(QKeyEvent *) override;

    virtual bool mayAddLine() { return true; } // or tells why not
    virtual QString party() const { return {}; }
    /** Whether what was typed into a field belongs there, though it ends in the barcode of that product. */
    virtual bool keepsBarcode(const QLineEdit &field, const ChosenProduct &scanned) const;

    void addLine();
    bool maySave(const std::vector<CellCheck> &checks); // the operator confirms, and no line lacks anything

    // A save replaces what is stored under the document's number, unless somebody has changed that since it was read.
    void readLines(const QString &bh);
    void requireAsRead(const QString &bh) const; // inside the save; throws StaleData
    void noteStored(const QString &bh);          // after it

    const GoodsKind &kind;
    DataWindow *list;
    DataStore &rows;
    GoodsLines lines;
    uo_comctl_datetime *day;
    HintLine *hint;
    QLabel *total; // of the lines' amounts
    QPushButton *saveButton;
    QBoxLayout *header, *footer; // above the lines and below them; windows add what is theirs

private:
    QStringList asRead; // all that was stored then
    void goToFreeLine();
    void deleteLine();
    void linesChanged();
    void complete(int row, const QString &column);
    void enterPressed(int row, const QString &column, bool typed);
    QString columnOf(const QLineEdit &field) const;
    void removeBarcode(QLineEdit &field, const QString &sptm);
    const ColumnHelp *help(const QString &column) const;
};
