#pragma once
#include "xls/n_xls_data.h"
#include <vector>

/** Writes a compound file whose only stream consists of the parts. Returns false if not all was written. */
bool writeCompoundFile(QIODevice &file, const QString &streamName, const std::vector<const n_xls_data *> &parts);
