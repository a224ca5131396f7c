#pragma once
#include "datawindow/datastore.h"
#include "runtime/editwindow.h"

class HintLine;
class NameBox;
class NumberBox;
class QFormLayout;

/** What differs between the editors of products and of parties. */
struct CatalogueEditorKind {
    QString table, name;      // the edited table, and its column with the name
    QString adding, changing; // window titles for a new row and for an existing one
    QString nameTaken;        // the message if another row already has the name
    // The questions whether to update the documents, if the name has changed and if it hasn't. Empty: no update.
    QString askIfRenamed, askIfUnchanged;
    bool merges; // a row may be given the name of another one; it is then deleted, and the other one stays as it is
};

/**
 * The base of the editors of products and parties. It enters a new row of a catalogue or changes one, and if the
 * operator agrees, updates the documents that contain it. Saving also stores all other unsaved changes of the list that
 * the editor was opened from.
 */
class CatalogueEditor : public EditWindow
{
    Q_OBJECT
signals:
    /** The list must now be read again. search finds the saved row in it, see DataStore::find(). */
    void stored(const QString &search);

protected:
    CatalogueEditor(const CatalogueEditorKind &kind, const char *hintLine, DataStore &list, int row); // -1: a new row

    // Each adds a field below the last one. The list's dataobject defines its caption and its value in a new row.
    void addText(const char *name, const QString &column, const QString &hint = {});
    NumberBox *addNumber(const char *name, const QString &column, const QString &hint = {});
    void addChoice(const char *name, const QString &column, const QStringList &choices);
    NameBox *addNames(const char *name, const QString &column, const QStringList &names, const QString &hint = {});
    void addColumn(); // the next fields start a new column, to the right
    void showEntry(); // fills the fields from entry

    virtual QString hintOf(const QWidget &control) const { return control.whatsThis(); } // for the hint line
    virtual void enterPressed(QWidget *field); // focuses the next field or, after the last one, the save button

    // Called in the transaction of a save: updateDocuments() before the row itself is stored, storeRelated() after it.
    virtual void updateDocuments(const QString &before) = 0; // before: the name that the documents still contain
    virtual void storeRelated() {}

    bool isChanged() const override { return false; }
    bool closing() override { return true; } // discards unsaved changes without a question
    void acceptText() override;
    bool save() override;

    DataStore entry;   // its only row is the edited one
    QBoxLayout *body;  // the columns of fields, and other controls beside them
    QFormLayout *form; // the last column of fields
    HintLine *hint;    // explains the control that has the focus

private:
    void addField(QWidget *field, const QString &column, const QString &hint);

    QPushButton *saveButton;
    const CatalogueEditorKind &kind;
    DataStore &list;
    const QString before;                          // the name when the editor was opened
    std::vector<std::pair<QWidget *, int>> fields; // each with the number of its column in entry
};
