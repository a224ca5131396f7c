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

/** Prints all rows, the headings on every page, and says so if that isn't possible. A dataobject's own title holds over
 * the given one. */
void print(DataStore &store, QPrinter &printer, PageTitle title = {});
void printOnDefaultPrinter(DataStore &store, const PageTitle &title = {});
