#pragma once
#include "datawindow/datawindow.h"
#include "runtime/editwindow.h"

/**
 * A window with one list, in which the operator adds, changes and deletes rows. All changes are stored together. While
 * none are unsaved, the rows are read again when the window comes to the front after the database has changed.
 */
class CatalogueWindow : public EditWindow
{
    Q_OBJECT
protected:
    CatalogueWindow(const QString &title, const QString &dataobject, const QString &hint);

    // Buttons below the list, in addition to addButton() and addClose() of Window
    /** Adds 添加 and 修改, which open an Editor: for a new row, and for the current one, as a double-click does. */
    template <class Editor> void addEditor(const char *add, const char *modify)
    {
        addEditor(add, modify, [this](int row) {
            auto *editor = new Editor(rows, row);
            connect(editor, &Editor::stored, this, &CatalogueWindow::showStored);
            editor->showWindow(true);
        });
    }
    void addDelete(const char *name);
    void addSave(const char *name); // the window stays open
    void addFind(const char *name, const QString &column);
    void addPrint(const char *name);

    void addRow(const QString &column); // appends a row and makes its cell in this column current
    /** If several rows have the same text in the column, shows message with it as %1, and makes the first current. */
    void reportDuplicate(const QString &column, const QString &message);

    virtual void write() { rows.update(); } // stores the changes; save() calls it in a transaction
    bool save() override;
    bool isChanged() const override { return rows.isChanged(); }
    void acceptText() override { list->acceptRows(); }
    bool opening() override;
    void read(); // replaces all rows by those in the database
    /** Reads the rows again and makes the one current that the expression search finds: an editor has stored it. */
    virtual void showStored(const QString &search);
    bool hasUnsavedInput() const override { return list->isTyping() || isChanged(); }

    DataWindow *list;
    DataStore &rows;

private:
    void addEditor(const char *add, const char *modify, const std::function<void(int row)> &edit);
};
