#pragma once
#include <QString>

/** Prints the stored document of that number, of whichever kind, on the default printer. */
void printDocument(const QString &bh);

/** Asks how first. */
void choosePrint(const QString &bh);
