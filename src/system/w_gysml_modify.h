#pragma once
#include "system/cataloguewindow.h"

class QComboBox;

/** Customers, suppliers, income and expense items, which have an editor of their own. */
class w_gysml_modify : public CatalogueWindow
{
    Q_OBJECT
public:
    w_gysml_modify();

protected:
    void showStored(const QString &search) override;

private:
    void showKind(const QString &also = {});

    QComboBox *kindBox;
};
