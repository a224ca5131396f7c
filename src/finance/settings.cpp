#include "finance/settings.h"
#include <QDir>
#include <QSettings>
#include <QStandardPaths>

using namespace Qt::StringLiterals;

static QString setting(const char *name)
{
    const QSettings file(QSettings::IniFormat, QSettings::UserScope, u"quorvast"_s, u"quorvast"_s);
    const QStringList parts = file.value(QLatin1String(name)).toStringList(); // a value with commas is read as a list
    // A missing or empty setting must not be a null text: in the layouts of documents, null + text is null.
    const QString value = parts.join(u',');
    return value.isNull() ? u""_s : value;
}

QString settings::databasePassword() { return setting("database_password"); }

QString settings::shopName() { return setting("shop_name"); }
QString settings::shopPhone() { return setting("shop_phone"); }

QUrl settings::helpPage() { return QUrl(setting("help_page")); }

QString settings::backupFolder()
{
    const QString folder = setting("backup_folder");
    return folder.isEmpty() ? QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation) + u"/数据备份"_s
                            : QDir::home().filePath(folder.startsWith("~/"_L1) ? folder.sliced(2) : folder);
}
