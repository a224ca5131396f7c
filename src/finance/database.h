#pragma once

/** Connects SQLCA to the installation's database. False: that failed, and the operator has read why. */
bool connectDatabase();

/** Asks whether to back up now, and copies the database into a new file of the backup folder. */
void offerBackup();
