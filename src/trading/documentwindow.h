#pragma once
#include "trading/goodsdocument.h"
#include "trading/goodswindow.h"

class NameBox;
class NumberBox;
class QLabel;
class QLineEdit;

/** A goods document with its party and its money: sales, purchases and their returns, new or stored before. */
class DocumentWindow : public GoodsWindow
{
    Q_OBJECT
protected:
    DocumentWindow(const GoodsKind &kind, const GoodsTexts &texts);

    virtual void removeStored() {}           // what the save replaces
    virtual bool finished() { return true; } // after a save: whether the window is done
    virtual void partyNamed() {}             // the party box holds another name

    void showNumber(const QString &bh);
    GoodsDocument document() const; // as it stands on the screen
    bool save() override;
    bool mayAddLine() override;
    QString party() const override;
    void linesChanged() override;

    const GoodsTexts &texts;
    QString doc_number;
    NameBox *partyBox, *handlerBox, *operatorBox;
    QLabel *number, *total;
    NumberBox *money;
    QLineEdit *remark;

private:
    bool partyGiven(const QString &refusal, QMessageBox::Icon icon);
    void findParty();
    void goToLines();
    void showStock(int row);
    bool store(const GoodsDocument &document);
};
