#pragma once
#include <QMessageBox>
#include <vector>

class Window;
struct str_login;

/** The balances that a document changes: what customers owe, or what suppliers are owed. */
enum class Ledger { Receivable, Payable };

/** A kind of document or of opening balance: how it is posted, and which right and which window open it. */
struct DocumentKind {
    QString types;                      // its name, stored in the column types
    QString io_flag;                    // 销 selling, 购 buying, 是 receipts, 否 payments; empty: opening balances
    Ledger ledger;                      // the balance that it changes
    bool income;                        // true if it brings money in, false if money goes out
    QString noun;                       // its name in messages, such as "您确定要删除销售单 …"
    QString str_login::*right;          // the right needed to open and to delete it
    Window *(*edit)(const QString &bh); // opens a stored document; null if it has no window of its own

    // For cash documents:
    bool postsUnpaidRest = false;                    // the balance changes by the unpaid rest, not by the money paid
    QMessageBox::Icon notice = QMessageBox::Warning; // icon of the message about the changed balance

    bool isGoods() const { return io_flag == u"销" || io_flag == u"购"; }
    /** True for a return: the money of a sales return goes out, that of a purchase return comes in. */
    bool isReturn() const { return isGoods() && income == (io_flag == u"购"); }
    /** True if its money pays off the balance. False if it adds to it, as money that is lent or borrowed does. */
    bool settles() const { return income == (ledger == Ledger::Receivable); }
};

extern const std::vector<DocumentKind> documentKinds;
const DocumentKind *documentKind(const QString &types); // null if there is no such kind

/**
 * Creates a temporary table and temporary views for SELECTs, which last as long as the connection:
 * - document_kinds has a row for each kind above, with the columns types, io_flag, ledger ('receivable', 'payable'),
 *   income (1, 0) and sign (-1 for returns, otherwise 1).
 * - receivables and payables each have the rows of cred_debt for one ledger.
 * - dated_ware_stock and dated_ware_sales are the lines of goods documents with a column day. `ORDER BY day, bh, idbh`
 *   lists them as the goods came and went, with the opening stock first. Don't order by rq: its time is that of the
 *   last save.
 */
void provideDocumentKinds();
