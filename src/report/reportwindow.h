#pragma once
#include "datawindow/datawindow.h"
#include "runtime/window.h"
#include "trading/storeddocument.h"

class HintLine;
class NameBox;
class QBoxLayout;
class QComboBox;
class uo_comctl_datetime;

/**
 * What report windows are put together from: a constructor that reads as its window looks. Fields and the query button
 * stand above the lists, all other buttons below them. Where a window has several lists in one place, the buttons work
 * on the one in sight.
 */
class ReportWindow : public Window
{
    Q_OBJECT
public:
    QSize sizeHint() const override; // many rows, and the widest list, also while another one takes its turn

protected:
    explicit ReportWindow(const QString &title);

    // Fields. Printed pages repeat what they said at the query.
    void addPeriod();   // today, until the operator sets other days
    void showToday();   // where he hasn't: the window may have stayed open overnight
    QDate from() const; // for a SELECT: rq >= :from AND rq < :end
    QDate end() const;  // the day after the last; both are null in queryEverything()
    NameBox *addNames(const char *name, const QString &caption, const QStringList &names); // or a part of one; empty
    QComboBox *addChoice(const char *name, const QString &caption, const QStringList &choices); // the first is chosen
    void addText(const char *name, QStringList texts); // those that say something
    static QString plain(const QString &caption);      // without its letter: "实收金额(&R)"
    QBoxLayout *const fields;                          // for anything else that belongs beside them

    // Lists, from top to bottom. The secret columns are hidden from who may not see cost prices.
    DataWindow *addList(const char *name, const QString &dataobject, const QStringList &secret = {});
    void showOnly(const std::vector<DataWindow *> &these); // of lists that take turns
    DataWindow *listInSight() const;                       // the upper one, where there are more
    HintLine *addHint(const char *name, const QString &text = {});

    // Buttons, beside addButton() and addClose()
    void addQuery(const char *name, const std::function<void()> &before = {}); // before: what only its click does
    void addSort(const char *name, const QString &criterion);
    void addFind(const char *name, const QString &column);      // spmc, khmc or bh
    void addPrint(const char *name, const QString &title = {}); // what paper says in place of the window's title
    void addPreview(const char *name);
    void addExport(const char *name); // as a workbook

    void setQuery(const std::function<void()> &read) { this->read = read; } // what fills the lists
    void setQuery(DataWindow *list); // or one list alone, whose SELECT takes the period
    /** Asks after each query whether some rows may go; Yes leaves those that the filter lets through. */
    void offerToHide(const QString &question, const QString &filter);
    void query();
    void keepAnswered();    // the same for a window that opens with its answer, and whenever the books have changed
    void queryEverything(); // of all days, for a window that opens with its answer
    void noteConditions();  // for paper, where a list follows the fields without a query
    void noteChosen(const QString &said) { chosen = QStringLiteral("　") + said; } // from the answer, until the next

    /** What a double-click or Enter does with a row. Anywhere: a click beside the rows means the current one. */
    enum Reach { OnRows, Anywhere };
    void onChoice(DataWindow *list, const std::function<void(int row)> &choose, Reach reach = OnRows);
    /** Opens the document of the current row, if the operator may do that, and shows what has become of it. */
    void editDocument(DataWindow *list, OpenedFrom from = OpenedFrom::List);
    /** As everywhere, but not while a field holds half a date: the list couldn't be read again. */
    bool deleteDocument(const StoredDocument &document, const QString &refusal, const QString &questionTitle = {});

    bool opening() override;

private:
    void requireDays(); // before anything is done with them
    void addBox(QComboBox *box, const QString &caption);
    PageTitle pageTitle() const { return {paperTitle.isEmpty() ? windowTitle() : paperTitle, answered + chosen}; }

    QBoxLayout *const layout, *const lists;
    uo_comctl_datetime *firstDay = nullptr, *lastDay = nullptr;
    std::vector<std::function<QString()>> conditions; // what each field says
    std::function<void()> read;
    QString hideQuestion, hideFilter;
    bool everyDay = false;
    QString paperTitle;
    QString answered, chosen; // the conditions of the last query, and what was chosen from its answer
};
