#pragma once
#include "trading/goodsdocument.h"
#include "trading/goodswindow.h"

class QComboBox;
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
    QComboBox *ddlb_1, *ddlb_2, *ddlb_3; // party, handler, operator
    QLabel *st_4, *st_10;                // number, total
    QLineEdit *sle_1, *sle_2;            // money, remark

private:
    bool partyGiven(const QString &refusal, QMessageBox::Icon icon);
    void findParty();
    void goToLines();
    void showStock(int row);
    bool store(const GoodsDocument &document);
};
