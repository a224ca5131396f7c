#pragma once
#include <QStringList>

class Window;

/** What tells apart the two sides of the parties' accounts: what customers owe, and what suppliers are owed. */
struct AccountSide {
    QString ledger;                      // its name in document_kinds
    QString balances, account;           // window titles
    QString party, owed;                 // in headings
    QString offset;                      // asks whether to take off what stands on the other side
    QStringList foreign;                 // columns of goods lines that only the other side has
    QStringList secret, secretStatement; // columns hidden from operators who may not see cost prices
    bool exports;                        // its lists become workbooks; the other side's are printed
    Window *(*openAccount)(const QString &khmc);
};

extern const AccountSide receivables, payables;
