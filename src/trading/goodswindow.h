#pragma once
#include "datawindow/datawindow.h"
#include "runtime/editwindow.h"
#include "trading/goodslines.h"

class HintLine;
class QLabel;
class uo_comctl_datetime;

/** The base of all windows in which goods are entered line by line: for documents and for the opening stock. */
class GoodsWindow : public EditWindow
{
    Q_OBJECT
public:
    void takeProduct(const FoundProduct &product);        // fills the current line
    void takeScannedProduct(const FoundProduct &product); // fills the line that waits for a product, or a new one
    bool handleTypedText(QLineEdit &field) override;

protected:
    explicit GoodsWindow(const GoodsKind &kind);
    bool isChanged() const override;
    void acceptText() override { list->acceptRows(); }
    void keyPressEvent(QKeyEvent *) override;

    virtual bool mayAddLine() { return true; } // if false, the operator has been told why
    virtual QString party() const { return {}; }
    /**
     * Returns true if a barcode at the end of a field's text stays there and starts no line for its product. Examples
     * are a date that looks like a barcode, or an unknown barcode in the column for barcodes.
     */
    virtual bool keepsBarcode(const QLineEdit &field, const FoundProduct &scanned) const;

    void addLine();
    bool maySave(const std::vector<CellCheck> &checks); // true if the operator confirms and no line lacks anything

    // A save replaces everything that is stored under the document's number. These functions make it fail if somebody
    // else has changed the document since it was read.
    void readLines(const QString &bh);
    void requireAsRead(const QString &bh) const; // call it in the transaction of the save; throws StaleData
    void noteStored(const QString &bh);          // call it after the save

    const GoodsKind &kind;
    DataWindow *list; // the widget that shows the lines
    DataStore &rows;  // their values
    GoodsLines lines; // the rules by which they are filled in
    uo_comctl_datetime *day;
    HintLine *hint;
    QLabel *total; // sum of the lines' amounts
    QPushButton *saveButton;
    QBoxLayout *header, *footer; // rows above and below the lines, for the fields of derived windows

private:
    QStringList asRead; // storedTexts() of the document when it was read or saved last
    void goToFreeLine();
    void deleteLine();
    void linesChanged();
    void complete(int row, const QString &column);
    void enterPressed(int row, const QString &column, bool typed);
    QString columnNameOf(const QLineEdit &field) const;
    void removeBarcode(QLineEdit &field, const QString &sptm);
    const ColumnHelp *help(const QString &column) const;
};
