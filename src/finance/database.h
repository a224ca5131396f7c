#pragma once
#include <QString>

/** Connects SQLCA to the installation's database. False: that failed, and the operator has read why. */
bool connectDatabase();

/** What every connection is given beside the tables. */
void prepareConnection();

/** Copies the database into a new file of the backup folder, and says which. Throws what went wrong. */
QString backUp();

/** Asks whether to back up now, and does it. False: that failed, and the operator has read why. */
bool offerBackup();
