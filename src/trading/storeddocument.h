#pragma once
#include "trading/documentkind.h"
#include <optional>

class DataWindow;

/**
 * A document that is listed somewhere. A list that has the columns "bh" and "types" opens and deletes the document of
 * its current row:
 *
 *     if (const auto document = currentDocument(*list))
 *         if (Window *editor = openDocument(*document))
 *             connect(editor, &QDialog::finished, this, &w_some_list::query); // shows what has been changed
 */
struct StoredDocument {
    QString bh;
    const DocumentKind &kind;
};
std::optional<StoredDocument> currentDocument(const DataWindow &list); // nothing: no document is current

enum class OpenedFrom { List, Statement };
/**
 * Opens its editor. Null: its kind has none, or the operator lacks a right, and knows. Goods take the right to change
 * documents beside that of their kind; a party's statement asks for the latter alone.
 */
Window *openDocument(const StoredDocument &document, OpenedFrom from = OpenedFrom::List);

/**
 * Deletes it whole if the operator has the right and says Yes; whether it is gone. An opening balance stays: its rows
 * bear the same number as all others. A window may have a refusal and a title for the question of its own.
 */
bool deleteDocument(const StoredDocument &document, const QString &refusal = {}, const QString &questionTitle = {});
