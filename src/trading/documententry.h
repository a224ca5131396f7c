#pragma once
#include "trading/documentwindow.h"

/** Enters new documents, one after the other. */
class DocumentEntry : public DocumentWindow
{
    Q_OBJECT
protected:
    explicit DocumentEntry(const GoodsKind &kind) : DocumentWindow(kind, kind.words.entry) {}
    bool opening() override { return startDocument(); }
    bool finished() override;

private:
    bool startDocument(); // false: there is no number for it, and the operator knows
};
