#pragma once
#include "trading/documentkind.h"
#include <optional>

class DataWindow;

/**
 * A stored document that a list shows. Every list with the columns "bh" and "types" can open and delete the document of
 * its current row:
 *
 *     if (const auto document = currentDocument(*list))
 *         openDocument(*document);
 */
struct StoredDocument {
    QString bh;
    const DocumentKind &kind;
};
std::optional<StoredDocument> currentDocument(const DataWindow &list); // nothing if the current row is no document

enum class OpenedFrom { List, Statement };
/**
 * Opens the window of the document. Returns null if its kind has none, or if the operator has been told why it can't be
 * opened. He needs the right for this kind of document and, for goods documents, also the right to change documents.
 * The latter isn't needed with OpenedFrom::Statement, for a document that is listed in the account of a party.
 */
Window *openDocument(const StoredDocument &document, OpenedFrom from = OpenedFrom::List);

/**
 * Deletes the document and its postings if the operator has the right for this kind of document and confirms. Returns
 * true if it was deleted. The caller has to check the right to change documents. Opening balances are never deleted
 * here, since all those of one kind have the same number. refusal replaces the usual message about the missing right,
 * questionTitle the usual title of the question.
 */
bool deleteDocument(const StoredDocument &document, const QString &refusal = {}, const QString &questionTitle = {});
