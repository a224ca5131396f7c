#pragma once
#include "datawindow/datawindow.h"
#include "runtime/editwindow.h"

/**
 * A list that the operator keeps: he adds, changes and deletes rows in it, and they are stored together. As long as he
 * hasn't changed anything, it follows what other windows store.
 */
class CatalogueWindow : public EditWindow
{
    Q_OBJECT
protected:
    CatalogueWindow(const QString &title, const QString &dataobject, const QString &hint);

    // Buttons below the list, beside addButton() and addClose()
    /** For a new row and for the current one, which a double-click opens as well. */
    template <class Editor> void addEditor(const char *add, const char *modify)
    {
        addEditor(add, modify, [this](int row) {
            auto *editor = new Editor(rows, row);
            connect(editor, &Editor::stored, this, &CatalogueWindow::showStored);
            editor->openUp(true);
        });
    }
    void addDelete(const char *name);
    void addSave(const char *name); // the window stays open
    void addFind(const char *name, const QString &column);
    void addPrint(const char *name);

    void addRow(const QString &column); // at the end, to be typed in from that column on
    /** Names the first text that the column holds more than once, and goes to its row. */
    void tellDouble(const QString &column, const QString &message);

    virtual void write() { rows.update(); } // all that a save stores, in its transaction
    bool save() override;
    bool isChanged() const override { return rows.isChanged(); }
    void acceptText() override { list->acceptRows(); }
    bool opening() override;
    void read();                                    // the rows again
    virtual void showStored(const QString &search); // the same, and goes to the row that an editor has stored
    bool holdsWork() const override { return list->isTyping() || isChanged(); }

    DataWindow *list;
    DataStore &rows;

private:
    void addEditor(const char *add, const char *modify, const std::function<void(int row)> &edit);
};
