#pragma once
#include <QMessageBox>
#include <vector>

class Window;
struct str_login;

/** The list of parties' balances that a document changes. */
enum class Ledger { Receivable, Payable };

/** What the program knows of a kind of document, whichever window made it. */
struct DocumentKind {
    QString types;                      // the name that its rows bear
    QString io_flag;                    // in the journal: 销 or 购 with goods, 是 or 否 without; none: not there
    Ledger ledger;                      // whose balance it changes
    bool income;                        // money comes in with it; otherwise it goes out
    QString noun;                       // in questions: "您确定要删除销售单 …"
    QString str_login::*right;          // that opening and deleting it take
    Window *(*edit)(const QString &bh); // opens a stored one; null: it has no window of its own

    // Of a cash document:
    bool hasValue = false;                           // books what stays open of it; otherwise the money itself
    QMessageBox::Icon notice = QMessageBox::Warning; // of what it has booked

    bool isGoods() const { return io_flag == u"销" || io_flag == u"购"; }
    /** A return is worth less than nothing to its side: money moves the other way. */
    bool isReturn() const { return isGoods() && income == (io_flag == u"购"); }
    /** Money that pays what is due on its side. Other cash is lent or borrowed. */
    bool settles() const { return income == (ledger == Ledger::Receivable); }
};

extern const std::vector<DocumentKind> documentKinds;
const DocumentKind *documentKind(const QString &types); // null: there is no such kind

/**
 * Gives SELECTs the same knowledge, for as long as the program is connected: the table document_kinds with the columns
 * types, io_flag, ledger ('receivable', 'payable'), income (1, 0) and sign (-1 for returns), and the two sides of
 * cred_debt as receivables and payables.
 * Goods came and went in the order of `day, bh, idbh`, whenever their documents were stored last: dated_ware_stock and
 * dated_ware_sales have that day. The opening stock was there before all.
 */
void provideDocumentKinds();
