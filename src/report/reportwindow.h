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
 * The base of all query, statistic and account windows. The constructor of such a window adds its fields, lists and
 * buttons in the order in which they appear on the screen; w_stock_sales_query.cpp is a short example. Fields and the
 * query button stand above the lists, all other buttons below. Sorting, finding, printing and exporting work on the
 * visible list (listInSight()).
 */
class ReportWindow : public Window
{
    Q_OBJECT
public:
    QSize sizeHint() const override; // fits the widest list, hidden ones included, and is at least 640 pixels high

protected:
    explicit ReportWindow(const QString &title);

    // Fields. Printed pages repeat what the fields contained at the last query.
    void addPeriod(); // adds two date fields, which show today until the operator changes them
    /** Resets unchanged dates to today, in case the window has stayed open overnight. If the operator has changed the
     * last day, the first one stays, too. The button of addQuery() calls this before it reads the rows. */
    void resetUnchangedDates();
    // The period, for `rq >= :from AND rq < :end` in a SELECT. Both dates are null during queryEverything().
    QDate periodBegin() const;
    QDate periodEnd() const; // the day after the last day
    /** Adds a field that offers names. Any other text can be typed as well, and the field is empty at first. */
    NameBox *addNames(const char *name, const QString &caption, const QStringList &names);
    /** Adds a drop-down list, which shows the first choice until the operator takes another one. */
    QComboBox *addChoice(const char *name, const QString &caption, const QStringList &choices);
    void addText(const char *name, QStringList texts); // adds a label; leaves out texts that are empty or "--"
    static QString withoutAccessKey(const QString &caption); // drops the access key: "实收金额(&R)" becomes "实收金额"
    QBoxLayout *const fields; // the row of the fields, for other controls that belong there

    /** Adds a list below the others. Operators who may not see cost prices don't see its secret columns. */
    DataWindow *addList(const char *name, const QString &dataobject, const QStringList &secret = {});
    void showOnly(const std::vector<DataWindow *> &these); // shows these lists and hides all others
    DataWindow *listInSight() const;                       // the visible list; the upper one of two
    HintLine *addHint(const char *name, const QString &text = {});

    // Buttons, in addition to addButton() and addClose() of Window
    /** Adds the button 查询, which calls before(), if given, and then query(). */
    void addQuery(const char *name, const std::function<void()> &before = {});
    void addSort(const char *name, const QString &criterion);   // criterion: as in DataStore::sort(), "sl A, spmc A"
    void addFind(const char *name, const QString &column);      // column: spmc, khmc or bh, see locateRow()
    void addPrint(const char *name, const QString &title = {}); // title: printed in place of the window's title
    void addPreview(const char *name);
    void addExport(const char *name); // writes the visible list into a workbook

    void setQuery(const std::function<void()> &read) { this->read = read; } // read fills the lists; query() calls it
    void setQuery(DataWindow *list); // makes query() fill this list, whose SELECT takes periodBegin() and periodEnd()
    /** Makes each query end with this question. After a Yes only the rows that pass the filter stay in the list. The
     * function given to setQuery() must remove the filter of the query before: `list->store().filter({})`. */
    void offerToHide(const QString &question, const QString &filter);
    void query();
    /**
     * Runs query(), for a window that opens with its rows. They are read again when the window comes to the front after
     * the database has changed, or after midnight. The function given to setQuery() must not show a BusyMessage, which
     * would discard the click that brings the window to the front.
     */
    void keepUpToDate();
    void queryEverything(); // runs query() for all days, for a window that opens with its rows
    /** Takes the fields' present texts for printed pages. To be called where a list changes without query(). */
    void updatePrintedConditions();
    /** Adds a text such as "项目：销售" to printed pages, in place of the one added before. query() and
     * updatePrintedConditions() remove it. */
    void addPrintedCondition(const QString &said) { addedText = QStringLiteral("　") + said; }

    /** Anywhere: a double-click on a heading or outside the rows counts, too, for the current row. */
    enum Reach { OnRows, Anywhere };
    /** Calls choose with the row that is double-clicked or, when Enter is pressed, with the current row. */
    void onRowActivated(DataWindow *list, const std::function<void(int row)> &choose, Reach reach = OnRows);
    /** Opens the document of the current row. An operator who lacks the right gets a message instead. */
    void editDocument(DataWindow *list, OpenedFrom from = OpenedFrom::List);
    /**
     * Like ::deleteDocument(), but throws InvalidText if a date field of the period holds no complete date, since the
     * list couldn't be read again after the deletion.
     */
    bool deleteDocument(const StoredDocument &document, const QString &refusal, const QString &questionTitle = {});

    bool opening() override;

private:
    void requireDays(); // throws InvalidText if a date field of the period holds no complete date
    void addBox(QComboBox *box, const QString &caption);
    PageTitle pageTitle() const { return {paperTitle.isEmpty() ? windowTitle() : paperTitle, fieldTexts + addedText}; }

    QBoxLayout *const layout, *const lists;
    uo_comctl_datetime *firstDay = nullptr, *lastDay = nullptr;
    std::vector<std::function<QString()>> conditions; // each returns a field's text for printed pages: "操作员：张三"
    std::function<void()> read;
    QString hideQuestion, hideFilter;
    bool allDays = false;
    QString paperTitle;
    QString fieldTexts, addedText; // for printed pages: the fields' texts, and the text of addPrintedCondition()
};
