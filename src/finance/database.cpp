#include "finance/database.h"
#include "finance/operator.h"
#include "finance/settings.h"
#include "runtime/clock.h"
#include "runtime/messages.h"
#include "runtime/sqlca.h"
#include "temp/products.h"
#include "trading/documentkind.h"
#include "xls/w_tipsabc.h"
#include <QDir>
#include <QRegularExpression>
#include <QTemporaryFile>
#include <fcntl.h>
#include <unistd.h>

using namespace Qt::StringLiterals;

/**
 * Gives a database of an earlier version the indexes of schema.sql. Errors are ignored, such as a full disk or a lock
 * that another program holds: without the new indexes the program is slower, but works.
 */
static void renewIndexes()
{
    QFile file(u":/schema.sql"_s);
    file.open(QFile::ReadOnly);
    const QString schema = QString::fromUtf8(file.readAll());
    constexpr auto lines = QRegularExpression::MultilineOption;
    const auto version = QRegularExpression(u"^PRAGMA user_version = (\\d+)"_s, lines).match(schema);
    const auto areOld = [&version] {
        return SQLCA.selectValue<int>(u"SELECT user_version FROM pragma_user_version"_s) < version.captured(1).toInt();
    };
    if (!areOld())
        return;
    const BusyMessage message(u"正在更新数据库,可能需要几分钟,请稍候....."_s);
    try {
        Transaction renewing;
        if (!areOld()) // another program has renewed the indexes meanwhile
            return;
        QStringList missing, changes;
        for (const auto &index : QRegularExpression(u"^CREATE INDEX [^;]+"_s, lines).globalMatch(schema))
            missing << index.captured();
        for (const auto &[name, index] : SQLCA.select<QString, QString>(
                 u"SELECT name, sql FROM sqlite_schema WHERE type = 'index' AND name GLOB 'ix_*'"_s))
            if (!missing.removeOne(index))
                changes << u"DROP INDEX \"%1\""_s.arg(name);
        changes << missing << version.captured();
        SQLCA.execute(changes.join(u';')); // in one call: the driver skips a PRAGMA that is sent alone
        renewing.commit();
    } catch (const SqlError &) {
    }
}

bool connectDatabase()
{
    try {
        const QString password = settings::databasePassword();
        if (password.contains(u';') || password.contains(u'{') || password.contains(u'}'))
            throw SqlError(u"数据库密码不能含有分号或花括号。"_s); // they are syntax in the connect text
        SQLCA.connect(u"DSN=quorvast;UID=admin;PWD="_s + password);
        // Connecting works with any file. This query fails if it isn't a database of this program.
        SQLCA.selectValue<int>(u"SELECT COUNT(emppass) FROM emp JOIN emp_right USING (empname)"_s);
        renewIndexes();
        prepareConnection();
        return true;
    } catch (const SqlError &error) {
        SQLCA.disconnect();
        inform(u"不能连接数据库"_s, error.text());
        return false;
    }
}

void prepareConnection()
{
    provideDocumentKinds();
    provideRightsTriggers();
    provideProductBarcodes();
}

/** Deletes unfinished copies that a killed program has left. One younger than an hour may still be under way. */
static void removeRemains(const QDir &folder)
{
    for (const QFileInfo &copy : folder.entryInfoList({u"quorvast-*.part"_s}, QDir::Files))
        if (copy.lastModified().secsTo(QDateTime::currentDateTime()) > 3600)
            QFile::remove(copy.filePath());
}

/** Returns a file name made of the present time, or of the next second for which there is no backup yet. */
static QString freeName(const QDir &folder)
{
    QString name;
    for (QDateTime moment = currentDateTime(); name.isEmpty() || QFile::exists(name); moment = moment.addSecs(1))
        name = folder.filePath(moment.toString(u"'quorvast-'yyyyMMdd-HHmmss'.db'"_s));
    return name;
}

/** Waits until everything is on the disk: the operator may unplug it as soon as he has read where the backup is. */
static void finishWriting(const QDir &folder)
{
    const int opened = ::open(QFile::encodeName(folder.path()).constData(), O_RDONLY | O_CLOEXEC);
    const int failed = ::syncfs(opened);
    ::close(opened);
    if (failed)
        throw std::runtime_error(qt_error_string().toStdString());
}

static QString copyInto(const QDir &folder)
{
    folder.mkpath(u"."_s);
    removeRemains(folder);
    QTemporaryFile copy(folder.filePath(u"quorvast-XXXXXX.part"_s)); // readable by its owner only
    if (!copy.open())
        throw std::runtime_error(copy.errorString().toStdString());
    SQLCA.copyTo(copy.fileName());
    const QString name = freeName(folder);
    if (!copy.rename(name)) // only a complete copy gets its final name; rename() never replaces a file
        throw std::runtime_error(copy.errorString().toStdString());
    copy.setAutoRemove(false);
    finishWriting(folder);
    return name;
}

QString backUp()
{
    const BusyMessage message(u"正在备份,请稍候....."_s);
    const QString folder = settings::backupFolder();
    try {
        return copyInto(folder);
    } catch (const std::exception &error) {
        throw std::runtime_error(u"备份失败!\r%1\r%2"_s.arg(folder, QString::fromUtf8(error.what())).toStdString());
    }
}

bool offerBackup()
{
    if (!ask({}, u"如果您刚刚重新安装完软件还没有恢复备份数据，请不要进行备份操作！！\r是否开始备份？"_s))
        return true;
    try {
        const QString file = backUp();
        inform(u"提示"_s, u"数据已备份到：\r"_s + file);
        return true;
    } catch (const std::exception &error) {
        inform(u"错误信息"_s, QString::fromUtf8(error.what()), QMessageBox::Critical);
        return false;
    }
}
