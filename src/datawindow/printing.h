#pragma once
#include <QPageLayout>
#include <QString>

class DataStore;
class QPrinter;

/** Stands above a list on each page, and below it in small letters what the list is about, such as its period. */
struct PageTitle {
    QString title, about = {};
};

/** The paper that the dataobject asks for, turned for a list that would be hard to read on the shorter side. */
QPageLayout pageFor(const DataStore &store);

/** Prints all rows on the printer's kind of page, the headings on every one. A dataobject's own title stands on them in
 * place of the given one. False: that wasn't possible, and the operator knows. */
bool print(DataStore &store, QPrinter &printer, PageTitle title = {});

/** Where there is no printer, a PDF file among the user's documents opens instead. */
void printOnDefaultPrinter(DataStore &store, const PageTitle &title = {});
