#pragma once
#include "temp/catalogueeditor.h"

/** The editor of a party: a customer, a supplier, or an item of income or expense. */
class w_khmc_temp : public CatalogueEditor
{
    Q_OBJECT
public:
    w_khmc_temp(DataStore &parties, int row);

protected:
    void enterPressed(QWidget *field) override;
    void updateDocuments(const QString &before) override;

private:
    void load(const QString &khmc);

    NameBox *nameBox;
};
