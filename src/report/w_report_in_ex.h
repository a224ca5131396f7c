#pragma once
#include "report/reportwindow.h"

/** The journal: documents of every kind, to be found again, opened, printed and deleted. */
class w_report_in_ex : public ReportWindow
{
    Q_OBJECT
public:
    w_report_in_ex();

private:
    struct View;
    static const std::vector<View> views;

    QStringList itemsOf(const View &view) const;
    void read(const View &view);
    void showList(DataWindow *list); // hides the other lists, and says what a double-click in this one does
    void deleteCurrent();
    void printCurrent();

    DataWindow *byDate, *byParty, *ofParty, *byItem; // ofParty: the documents of the party picked in byParty
    HintLine *hint;
};
