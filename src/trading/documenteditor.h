#pragma once
#include "trading/documentwindow.h"

/** Reopens a stored document, whose number it is opened with, and stores it anew. */
class DocumentEditor : public DocumentWindow
{
    Q_OBJECT
protected:
    explicit DocumentEditor(const GoodsKind &kind);
    bool opening(const QString &bh) override;
    bool closing() override;
    bool isChanged() const override;
    bool finished() override;

private:
    QStringList fields() const; // what stands above and below the lines

    QStringList stored; // the fields as they are in the database
};
