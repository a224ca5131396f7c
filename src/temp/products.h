#pragma once
#include <QString>

// What follows from changes in the catalogues. Each belongs in the Transaction of a save.

void numberRows(const QString &table); // idbh counts them from 1, new ones last
void settleProducts();                 // numbers them, and offers their units and colours to documents
