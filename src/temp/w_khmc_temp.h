#pragma once
#include "temp/catalogueeditor.h"

/** Enters a customer, a supplier, or an income or expense item, or changes one. */
class w_khmc_temp : public CatalogueEditor
{
    Q_OBJECT
public:
    w_khmc_temp(DataStore &parties, int row);

protected:
    void enterPressed(QWidget *field) override;
    void carry(const QString &before) override;

private:
    void load(const QString &khmc);

    NameBox *nameBox;
};
