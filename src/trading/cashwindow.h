#pragma once
#include "runtime/editwindow.h"
#include "trading/cashdocument.h"

class HintLine;
class NameBox;
class NumberBox;
class QFormLayout;
class QGroupBox;
class uo_comctl_datetime;

/** The base of the windows with a form for one row of the cash book. */
class CashWindow : public EditWindow
{
    Q_OBJECT
protected:
    CashWindow(const QString &title, const QString &party); // party: clientml.flag of a new party

    virtual void fill(const CashDocument &document);
    virtual CashDocument document() const;     // with the values that the fields show
    virtual bool isComplete() { return true; } // if false, the operator has been told what is missing
    virtual void book(const CashDocument &) {} // called in the transaction of a save, to store the postings
    virtual bool afterSave() { return true; }  // called after a save; true if the window may close

    bool isChanged() const override { return !stored || isTyped(); }
    bool isTyped() const override { return document() != shown; }
    bool save() override;

    std::optional<CashDocument> stored; // the document as it is in the database; nothing while it is new
    CashDocument shown;                 // what the fields were filled from; also holds the values without a field
    QGroupBox *frame;
    QFormLayout *fields; // the form in which derived windows place their own fields and these:
    uo_comctl_datetime *day;
    NameBox *partyBox, *handlerBox;
    NumberBox *value;
    HintLine *hint;

private:
    void findParty();

    const QString party;
    QStringList known; // all parties when the document was opened, or when the party was typed; see addPartyIfNew()
};
