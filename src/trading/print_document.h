#pragma once
#include <QString>

/** Prints a stored goods or cash document on the default printer. */
void printDocument(const QString &bh);

/** Asks the operator how to print the document, and prints it. */
void choosePrint(const QString &bh);
