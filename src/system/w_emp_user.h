#pragma once
#include "finance/operator.h"
#include "system/cataloguewindow.h"

class QComboBox;
class QTabWidget;
class RightsBoxes;

/** Who may log in, on the first page, and what each of them may do, on the second. */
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
    void offerOperators(); // none is chosen then
    void choose(const QString &empname);
    void showRights(const QString &empname);
    void tick(const str_login &granted);
    bool rightsChanged() const;
    bool saveRights();

    QTabWidget *tab_1;
    QComboBox *chooser;
    RightsBoxes *boxes;
    QString edited;   // the operator whose rights the boxes hold; none while they can't be changed
    str_login stored; // his, as they were read
};
