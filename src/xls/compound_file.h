#pragma once
#include "xls/n_xls_data.h"
#include <vector>

/** Writes a compound file that holds one stream, given in parts. False: not all of it could be written. */
bool writeCompoundFile(QIODevice &file, const QString &streamName, const std::vector<const n_xls_data *> &parts);
