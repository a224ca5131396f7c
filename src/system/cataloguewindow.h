#pragma once
#include "datawindow/datawindow.h"
#include "runtime/editwindow.h"

class HintLine;
class QHBoxLayout;
class QPushButton;

/**
 * A list that the operator keeps: he adds, changes and deletes rows in it, and they are stored together. As long as he
 * hasn't changed anything, it follows what other windows store.
 */
class CatalogueWindow : public EditWindow
{
    Q_OBJECT
protected:
    CatalogueWindow(const QString &title, const QString &dataobject, const QString &hint);

    // Buttons below the list, from left to right
    QPushButton *addButton(const char *name, const char *picture, const QString &caption,
                           const std::function<void()> &press);
    void addDelete(const char *name);
    void addSave(const char *name); // the window stays open
    void addFind(const char *name, const QString &column);
    void addPrint(const char *name);
    void addClose(const char *name);

    void addRow(const QString &column); // at the end, to be typed in from that column on
    void deleteRow();                   // the current one

    virtual void write() { rows.update(); } // all that a save stores, in its transaction
    bool save() override;
    bool isChanged() const override { return rows.isChanged(); }
    void acceptText() override { dw_1->acceptText(); }
    bool opening(const QString &) override;
    void read(); // the rows again
    bool event(QEvent *) override;

    DataWindow *dw_1;
    DataStore &rows;
    HintLine *st_1;

private:
    QHBoxLayout *buttons;
    std::pair<int, int> shown; // the state of the database that the rows come from
};
