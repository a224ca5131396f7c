#pragma once
#include "finance/operator.h"
#include "system/cataloguewindow.h"

class QComboBox;
class QTabWidget;
class RightsBoxes;

/** The operators, on the first page, and the rights of each, on the second. */
class w_emp_user : public CatalogueWindow
{
    Q_OBJECT
public:
    w_emp_user();

protected:
    bool opening() override;
    bool isChanged() const override { return rows.isChanged() || rightsChanged(); }
    bool save() override;
    void write() override;

private:
    void deleteOperator();
    void saveOperators();

    QWidget *rightsPage();
    void offerOperators(); // fills the chooser and selects nobody
    void choose(const QString &empname);
    void showRights(const QString &empname);
    void tick(const str_login &granted);
    bool rightsChanged() const;
    bool saveRights();

    QTabWidget *tab_1;
    QComboBox *chooser;
    RightsBoxes *boxes;
    QString edited;   // the operator whose rights the boxes show; empty while the boxes are disabled
    str_login stored; // the rights of that operator in the database
};
