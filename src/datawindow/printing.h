#pragma once

class DataStore;
class QPrinter;

/** Prints all rows, the headings on every page, and says so if that isn't possible. */
void print(DataStore &store, QPrinter &printer);
void printOnDefaultPrinter(DataStore &store);
