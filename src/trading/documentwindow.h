#pragma once
#include "trading/goodsdocument.h"
#include "trading/goodswindow.h"

class NameBox;
class QComboBox;
class NumberBox;
class QLabel;
class QLineEdit;

/** A goods document with its party and its money: sales, purchases and their returns, new or stored before. */
class DocumentWindow : public GoodsWindow
{
    Q_OBJECT
protected:
    DocumentWindow(const GoodsKind &kind, const GoodsTexts &texts);

    virtual bool finished() { return true; } // after a save: whether the window is done
    virtual void partyNamed() {}             // the party box holds another name, or the same once more

    void begin(const QString &bh); // a new document or a stored one
    void goToParty();              // typing replaces the name that stands there
    GoodsDocument document() const;
    bool save() override;
    bool mayAddLine() override;
    bool eventFilter(QObject *operators, QEvent *event) override;
    QString party() const override;
    bool keepsBarcode(const QLineEdit &field, const ChosenProduct &scanned) const override;

    const GoodsTexts &texts;
    QString doc_number;
    NameBox *partyBox, *handlerBox;
    QComboBox *operatorBox;
    QLabel *number;
    NumberBox *money;
    QLineEdit *remark;

private:
    QStringList known; // the parties when the document was begun, or this one was typed
    bool partyGiven(const QString &refusal, QMessageBox::Icon icon);
    void scanProducts();
    void findParty();
    void goToLines();
    void showStock(int row);
    bool store(const GoodsDocument &document);
};
