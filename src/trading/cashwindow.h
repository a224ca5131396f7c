#pragma once
#include "runtime/editwindow.h"
#include "trading/cashdocument.h"

class HintLine;
class NameBox;
class NumberBox;
class QFormLayout;
class QGroupBox;
class uo_comctl_datetime;

/** A form for one row of the cash book. */
class CashWindow : public EditWindow
{
    Q_OBJECT
protected:
    CashWindow(const QString &title, const QString &party); // what a new party is

    virtual void fill(const CashDocument &document);
    virtual CashDocument document() const;     // as it stands on the screen
    virtual bool isComplete() { return true; } // or tells what is missing
    virtual void book(const CashDocument &) {} // what a save stores beside the row
    virtual bool finished() { return true; }   // after a save: whether the window is done

    bool isChanged() const override { return !stored || isTyped(); }
    bool isTyped() const override { return document() != shown; }
    bool save() override;

    std::optional<CashDocument> stored; // as it was read
    CashDocument shown;                 // what the fields were filled with, and what has no field
    QGroupBox *frame;
    QFormLayout *fields; // windows place theirs and these:
    uo_comctl_datetime *day;
    NameBox *partyBox, *handlerBox;
    NumberBox *value;
    HintLine *hint;

private:
    void findParty();

    const QString party;
    QStringList known; // the parties when the document was begun, or this one was typed
};
