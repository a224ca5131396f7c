#include "trading/storeddocument.h"
#include "datawindow/datawindow.h"
#include "finance/operator.h"
#include "runtime/messages.h"
#include "runtime/sqlca.h"
#include "trading/goodsdocument.h"

using namespace Qt::StringLiterals;

std::optional<StoredDocument> currentDocument(const DataWindow &list)
{
    const int row = list.currentRow();
    const bool isDocument = row >= 0 && list.store().definition().column(u"types") >= 0;
    const DocumentKind *kind = isDocument ? documentKind(list.store().text(row, u"types"_s)) : nullptr;
    return kind ? std::optional<StoredDocument>({list.store().text(row, u"bh"_s), *kind}) : std::nullopt;
}

Window *openDocument(const StoredDocument &document, OpenedFrom from)
{
    const auto &[bh, kind] = document;
    const bool inStatement = from == OpenedFrom::Statement;
    if (!kind.edit || (kind.isGoods() && !inStatement && !checkRight(&str_login::right_modify_documents, {})) ||
        !checkRight(kind.right, inStatement ? u"提示"_s : QString()))
        return nullptr;
    return kind.edit(bh);
}

bool deleteDocument(const StoredDocument &document, const QString &refusal, const QString &questionTitle)
{
    const auto &[bh, kind] = document;
    const QString title = kind.isGoods() ? QString() : u"提示"_s;
    if (kind.io_flag.isEmpty() || !checkRight(kind.right, title, refusal) ||
        !ask(questionTitle.isEmpty() ? title : questionTitle, u"您确定要删除%1 %2 ？"_s.arg(kind.noun, bh),
             QMessageBox::Warning))
        return false;
    try {
        Transaction deleting;
        removeDocument(bh);
        deleting.commit();
        return true;
    } catch (const SqlError &error) {
        inform(u"错误信息"_s, error.text(), QMessageBox::Critical);
        return false;
    }
}
