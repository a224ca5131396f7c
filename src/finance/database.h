#pragma once
#include <QString>

/** Connects SQLCA to the database of this installation. If that fails, it tells the operator why and returns false. */
bool connectDatabase();

/** Creates the temporary tables, views and triggers that the program's statements need, for this connection only.
 * connectDatabase() calls it. */
void prepareConnection();

/** Copies the database into a new file in the backup folder and returns its path. Throws std::runtime_error with a text
 * for the operator. */
QString backUp();

/** Asks the operator whether to back up, and does so if he agrees. If the backup fails, it tells him why and returns
 * false. */
bool offerBackup();
