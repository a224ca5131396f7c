#pragma once
#include <QStringList>

class Window;

/** The differences between the accounts of customers, who owe money, and those of suppliers, who are owed money. */
struct AccountSide {
    QString ledger;                      // in the table document_kinds: "receivable" or "payable"
    QString balances, account;           // window titles
    QString party, owed;                 // headings: "客户名称" and "应收"
    QString offset;                      // the question whether to subtract what the party has on the other side
    QStringList unusedColumns;           // columns of the goods lines that are always empty on this side
    QStringList secret, secretStatement; // columns of the goods lines and of the statement that reveal cost prices
    bool exports;                        // true if its lists are written into workbooks instead of printed
    Window *(*openAccount)(const QString &khmc);
};

extern const AccountSide receivables, payables;
