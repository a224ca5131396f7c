#pragma once
#include "runtime/value.h"
#include "trading/f_save_text.h"
#include <QMessageBox>

/** Help for a column of the line list: a hint while the pointer is over it, and a pick list at a double-click. */
struct ColumnHelp {
    QString column, hint;
    std::optional<Value> (*choose)(const QString &spmc) = nullptr; // returns the value picked for the cell, or nothing
};

/** What differs between selling and buying. Sales returns belong to selling, purchase returns to buying. */
struct GoodsSide {
    QString lines;                                // table of the document lines; the dataobject dw_<lines> shows them
    QString quantity, price, amount, cost;        // columns of that table; in purchases, cost is the price column
    QString party;                                // clientml.flag of the parties: 客户 or 供货商
    QString partyCaption, noParty;                // caption of the party field, and the message if it is empty
    bool hasScanButton;                           // true if the window has a button for scanning barcodes
    QStringList secret;                           // columns hidden from operators who may not see cost prices
    QMessageBox::Icon headerFailed, savingFailed; // icons of the messages if the header, or the rest, can't be stored

    bool sells() const { return cost != price; }
};

/** What differs between entering a new document and changing a stored one. */
struct GoodsTexts {
    QString moneyHint = {}, unpaid = {}, print = {}; // money field's hint, notice of an unpaid rest, offer to print
    std::vector<CellCheck> checks;
};

/** The texts in the windows of one kind of document. */
struct GoodsWords {
    QString title, money = {};                 // captions of the window and of the money field
    QString noLines = {}, noPartyForLine = {}; // refusals to save without lines, and to add one without a party
    QString noticeTitle = {}, surplus = {};    // notice after a save: its title, and its text if too much was paid
    GoodsTexts entry, editor = {};
    std::vector<ColumnHelp> help = {}; // in addition to sharedHelp
    QString newNames = QStringLiteral("提示：新客户名称、新商品名称、新颜色名称、新仓库名称等信息在栏目中直接填写，"
                                      "保存后可以自动更新至选项列表。输入关键字可快速查询。");
    QString closingTitle = {}; // of the question whether to save before closing
};

/** A kind of goods document: sales, purchases, the returns of both, or the opening stock. */
struct GoodsKind {
    QString types; // its name, stored in the column types
    const GoodsSide &side;
    int sign;                     // -1 for a return, whose quantities, amounts and money are negative; otherwise 1
    int newQuantity;              // quantity of a new line
    bool copiesLine;              // a new line starts as a copy of the one above
    bool remembersWarehouse;      // typing a product's name or number fills in the warehouse of its latest purchase
    bool catalogsBarcodes;        // a save adds new barcodes to the catalogue
    bool updatesCataloguePrice;   // a save updates the catalogue's purchase price even if nobody has typed the price
    QStringList catalogueColumns; // columns that a save updates in the catalogue if the operator has typed in them
    const GoodsWords &words;

    bool isReturn() const { return sign < 0; }
};

extern const GoodsKind sale, salesReturn, purchase, purchaseReturn, openingStock;
extern const std::vector<ColumnHelp> sharedHelp; // for the columns that all kinds have
