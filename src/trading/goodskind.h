#pragma once
#include "runtime/value.h"
#include "trading/f_save_text.h"
#include <QMessageBox>

/** What a column of the line list says when the pointer is over it, and what a double-click there offers. */
struct ColumnHelp {
    QString column, hint;
    std::optional<Value> (*choose)(const QString &spmc) = nullptr;
};

/** What selling and buying do not share. */
struct GoodsSide {
    QString lines;                         // the table of the lines; dw_<lines> lists them
    QString quantity, price, amount, cost; // its columns; what was bought cost its price
    QString party;                         // the parties' kind in clientml
    QString partyCaption, noParty;
    bool scans;                                   // lines can be added by their barcodes
    QStringList secret;                           // columns hidden from operators who may not see cost prices
    QMessageBox::Icon headerFailed, savingFailed; // how bad the two failures look

    bool sells() const { return cost != price; }
};

/** Where a new document and a changed one differ. */
struct GoodsTexts {
    QString moneyHint = {}, unpaid = {}, print = {};
    std::vector<CellCheck> checks;
};

/** What a kind of document says. */
struct GoodsWords {
    QString title, money = {}; // captions
    QString noLines = {}, noPartyForLine = {};
    QString noticeTitle = {}, surplus = {};
    GoodsTexts entry, editor = {};
    std::vector<ColumnHelp> help = {}; // beside that of the columns that all kinds share
    QString newNames = QStringLiteral("提示：新客户名称、新商品名称、新颜色名称、新仓库名称等信息在栏目中直接填写，"
                                      "保存后可以自动更新至选项列表。输入关键字可快速查询。");
    QString closingTitle = {};
};

/** A kind of goods document. A return is a negative document of its side. */
struct GoodsKind {
    QString types;
    const GoodsSide &side;
    int sign;                // -1: a return; its quantities, amounts and money are negative
    int newQuantity;         // of a line that is added
    bool copiesLine;         // a new line starts as a copy of the one above
    bool remembersWarehouse; // a product typed in brings the warehouse where it was last kept
    bool catalogsBarcodes;   // a save adds new barcodes to the catalogue
    bool setsPrice;          // and its prices there, whoever has said them
    QStringList catalogue;   // and what was typed into these columns
    const GoodsWords &words;

    bool isReturn() const { return sign < 0; }
};

extern const GoodsKind sale, salesReturn, purchase, purchaseReturn, openingStock;
extern const std::vector<ColumnHelp> sharedHelp;
