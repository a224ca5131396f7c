#pragma once
#include <QUrl>

/**
 * What an installation decides for itself, in quorvast/quorvast.ini of the user's configuration folder:
 *
 *     database_password=
 *     help_page=https://example.com/help
 *     backup_folder=/media/backup
 */
namespace settings
{
QString databasePassword(); // never shown, logged or written
QUrl helpPage();            // empty: there is none
QString backupFolder();
} // namespace settings
