#pragma once
#include <QStringList>
#include <array>

QStringList operatorNames(); // all names, ordered by operator number

/** The operator who logged in. */
struct str_user {
    QString empid, empname;
};
extern str_user operator_identity;

/** The rights of an operator, each "Y" or "N". The members are named like the columns of emp_right. */
struct str_login {
    QString right_purchase, right_sales, right_cash_income, right_cash_outlay, right_purchase_return,
        right_sales_return, right_receivables, right_payables, right_stock_list, right_purchase_detail,
        right_sales_detail, right_sales_ranking, right_business_summary, right_opening_balances, right_catalogue,
        right_barcodes, right_system, right_operators, right_cost_price, right_return_detail, right_daily_sales,
        right_daily_business, right_customers, right_modify_documents;
    bool operator==(const str_login &) const = default;
};
extern str_login operator_rights; // of the operator who logged in, read at the login

struct Right {
    QString str_login::*member;
    const char *column;              // in emp_right
    const char *checkBox, *groupBox; // object names in the operators' window, w_emp_user
    QString caption, refusal;        // the text of the check box; the message if the right is missing
};
extern const std::array<Right, 24> rights;

str_login rightsOf(const QString &empname);                         // the stored rights; all empty if there are none
void storeRights(const QString &empname, const str_login &granted); // to be called inside a Transaction

/** Creates triggers, for this connection only. When an operator is renamed or deleted, they rename or delete his row in
 * emp_right, which refers to him by name. */
void provideRightsTriggers();

bool granted(QString str_login::*right); // true if the operator who logged in has the right
/** Like granted(), but tells the operator if he lacks the right: with the given refusal, or else with the right's. */
bool checkRight(QString str_login::*right, const QString &title = QStringLiteral("提示"), const QString &refusal = {});
inline bool costPricesHidden() { return granted(&str_login::right_cost_price); } // here "Y" is a restriction
