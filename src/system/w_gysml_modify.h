#pragma once
#include "system/cataloguewindow.h"

class QComboBox;

/** The parties: customers, suppliers, items of income and expense. They are changed in the editor w_khmc_temp. */
class w_gysml_modify : public CatalogueWindow
{
    Q_OBJECT
public:
    w_gysml_modify();

protected:
    void showStored(const QString &search) override;

private:
    void showKind(const QString &also = {}); // also: appended to the filter, as " or khmc = '张三'"

    QComboBox *kindBox;
};
