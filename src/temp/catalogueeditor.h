#pragma once
#include "datawindow/datastore.h"
#include "runtime/editwindow.h"

class HintLine;
class NameBox;
class NumberBox;
class QFormLayout;

/** What tells the editor of one catalogue from another. */
struct CatalogueEditorKind {
    QString table, name;        // whose rows it edits, and the column that names them
    QString adding, changing;   // titles
    QString taken;              // said of a name that another row has
    QString renamed, unchanged; // asks whether the documents follow; where it doesn't ask they stay
    bool merges;                // a row may take the name of another one, and goes
};

/**
 * Enters a new row of a catalogue, or changes one, in the documents too where the operator wants that. What is unsaved
 * in the catalogue's list is stored with it.
 */
class CatalogueEditor : public EditWindow
{
    Q_OBJECT
signals:
    void stored(const QString &search); // finds the row in the list

protected:
    CatalogueEditor(const CatalogueEditorKind &kind, const char *hintLine, DataStore &list, int row); // -1: a new one

    // Fields, from top to bottom. The list's dataobject has their captions, and what a new row holds.
    void addText(const char *name, const QString &column, const QString &hint = {});
    NumberBox *addNumber(const char *name, const QString &column, const QString &hint = {});
    void addChoice(const char *name, const QString &column, const QStringList &choices);
    NameBox *addNames(const char *name, const QString &column, const QStringList &names, const QString &hint = {});
    void addColumn(); // further fields stand beside those before
    void showEntry(); // in the fields

    virtual QString hintOf(const QWidget &control) const { return control.whatsThis(); } // empty: it has none
    virtual void enterPressed(QWidget *field);                                           // leads on

    // In the transaction of a save, before the row itself is stored and after it:
    virtual void carry(const QString &before) = 0; // what changed, into the documents that know it by the old name
    virtual void storeMore() {}

    bool isChanged() const override { return false; }
    bool closing() override { return true; } // who closes an editor gives up what he typed
    void acceptText() override;
    bool save() override;

    DataStore entry;   // the one row
    QBoxLayout *body;  // the columns of fields, and what stands beside them
    QFormLayout *form; // the last column
    HintLine *hint;    // speaks of the control that has the focus

private:
    void addField(QWidget *field, const QString &column, const QString &hint);

    QPushButton *saveButton;
    const CatalogueEditorKind &kind;
    DataStore &list;
    const QString before;                          // the name
    std::vector<std::pair<QWidget *, int>> fields; // and their columns
};
