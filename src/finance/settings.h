#pragma once
#include <QUrl>

/**
 * What an installation decides for itself, in quorvast/quorvast.ini of the user's configuration folder:
 *
 *     database_password=
 *     help_page=https://example.com/help
 *     backup_folder=/media/backup
 *     shop_name=天宇商行
 *     shop_phone=010-12345678
 */
namespace settings
{
QString databasePassword(); // never shown, logged or written
QUrl helpPage();            // empty: there is none
QString backupFolder();
QString shopName(); // above printed documents; empty: left out, as is the telephone
QString shopPhone();
} // namespace settings
