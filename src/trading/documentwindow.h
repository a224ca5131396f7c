#pragma once
#include "trading/goodsdocument.h"
#include "trading/goodswindow.h"

class NameBox;
class QComboBox;
class NumberBox;
class QLabel;
class QLineEdit;

/** The base of the windows for sales, purchases and their returns. Adds the party and the money to the lines. */
class DocumentWindow : public GoodsWindow
{
    Q_OBJECT
protected:
    DocumentWindow(const GoodsKind &kind, const GoodsTexts &texts);

    virtual bool afterSave() { return true; } // called after a save; true if the window may close
    virtual void partyNamed() {}              // called when a party is entered, or a new document starts or is saved

    void begin(const QString &bh);  // shows the number and its stored lines; a new document has none
    void goToParty();               // moves to the party's name and selects it, so that typing replaces it
    GoodsDocument document() const; // reads the fields; throws InvalidText for a date or number that makes no sense
    bool save() override;
    bool mayAddLine() override;
    bool eventFilter(QObject *operators, QEvent *event) override;
    QString party() const override;
    bool keepsBarcode(const QLineEdit &field, const FoundProduct &scanned) const override;

    const GoodsTexts &texts;
    QString doc_number;
    NameBox *partyBox, *handlerBox;
    QComboBox *operatorBox;
    QLabel *number;
    NumberBox *money;
    QLineEdit *remark;

private:
    QStringList known; // all parties when the document was opened, or when the party was typed; see addPartyIfNew()
    bool requireParty(const QString &refusal, QMessageBox::Icon icon);
    void scanProducts();
    void findParty();
    void goToLines();
    void showStock(int row);
    bool store(const GoodsDocument &document);
};
