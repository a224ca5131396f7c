#pragma once
#include <QPageLayout>
#include <QString>

class DataStore;
class QPrinter;

/** The heading of printed pages: a title and, in small letters below, what the list is about, such as its period. */
struct PageTitle {
    QString title, about = {};
};

/** Returns the paper, orientation and margins that the dataobject asks for. A list that would have to shrink to less
 * than 85 % to fit a portrait page gets a landscape one. */
QPageLayout pageFor(const DataStore &store);

/** Prints all rows in the printer's page layout, with the headings on every page. If the dataobject has a title of its
 * own, an object called report_title, `title` only names the print job. Returns false if the printer can't be used; the
 * operator has been told. */
bool print(DataStore &store, QPrinter &printer, PageTitle title = {});

/** Prints in the same way on the default printer. If there is no printer, writes a PDF file into the folder 打印 in the
 * user's documents folder and opens it. */
void printOnDefaultPrinter(DataStore &store, const PageTitle &title = {});
