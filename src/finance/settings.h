#pragma once
#include <QUrl>

/**
 * The settings of an installation, from quorvast/quorvast.ini in the user's configuration folder:
 *
 *     database_password=
 *     help_page=https://example.com/help
 *     backup_folder=/media/backup
 *     shop_name=天宇商行
 *     shop_phone=010-12345678
 */
namespace settings
{
QString databasePassword(); // must never be shown or logged
QUrl helpPage();            // empty: there is none
QString backupFolder();
QString shopName(); // printed above documents, with the telephone number
QString shopPhone();
} // namespace settings
