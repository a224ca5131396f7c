#pragma once
#include <QStringList>
#include <array>

QStringList operatorNames(); // of all, in the order of their numbers

/** The operator who logged in. */
struct str_user {
    QString empid, empname;
};
extern str_user operator_identity;

/** What that operator may do: "Y" or "N" each, read at the login. */
struct str_login {
    QString right_purchase, right_sales, right_cash_income, right_cash_outlay, right_purchase_return,
        right_sales_return, right_receivables, right_payables, right_stock_list, right_purchase_detail,
        right_sales_detail, right_sales_ranking, right_business_summary, right_opening_balances, right_catalogue,
        right_barcodes, right_system, right_operators, right_cost_price, right_return_detail, right_daily_sales,
        right_daily_business, right_customers, right_modify_documents;
    bool operator==(const str_login &) const = default;
};
extern str_login operator_rights;

struct Right {
    QString str_login::*member;
    const char *column;              // in emp_right
    const char *checkBox, *groupBox; // where the operators' window offers it
    QString caption, refusal;
};
extern const std::array<Right, 24> rights;

str_login rightsOf(const QString &empname);                         // as stored; none are granted where nothing is
void storeRights(const QString &empname, const str_login &granted); // inside a Transaction

/** Rights belong to a name: from now on the connection carries them along when it changes, and drops them with it. */
void keepRightsWithNames();

bool granted(QString str_login::*right); // exactly "Y"
/** The same, and the operator reads the right's refusal otherwise, or the one that the window has for it. */
bool grantedOrTold(QString str_login::*right, const QString &title = QStringLiteral("提示"),
                   const QString &refusal = {});
inline bool costPricesHidden() { return granted(&str_login::right_cost_price); } // this one takes something away
