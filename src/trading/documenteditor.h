#pragma once
#include "trading/documentwindow.h"

/** Reopens the stored document of that number, and stores it anew. */
class DocumentEditor : public DocumentWindow
{
    Q_OBJECT
protected:
    DocumentEditor(const GoodsKind &kind, const QString &bh);
    bool opening() override;
    bool closing() override;
    bool isChanged() const override;
    bool finished() override;

private:
    QStringList fields() const; // what stands above and below the lines

    QStringList stored; // the fields as they are in the database
};
