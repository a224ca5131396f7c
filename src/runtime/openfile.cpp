#include "runtime/openfile.h"
#include <QDesktopServices>
#include <QMimeDatabase>
#include <QProcess>
#include <QUrl>

using namespace Qt::StringLiterals;

/** True if the desktop has no program for the file's type. QDesktopServices::openUrl() can't tell: it returns true as
 * soon as it has asked the desktop. */
static bool isKnownToNobody(const QString &file)
{
    QProcess asking;
    asking.start(u"xdg-mime"_s, {u"query"_s, u"default"_s, QMimeDatabase().mimeTypeForFile(file).name()});
    return asking.waitForFinished(3000) && asking.exitCode() == 0 && asking.readAllStandardOutput().trimmed().isEmpty();
}

std::function<bool(const QString &file)> openFile = [](const QString &file) {
    return !isKnownToNobody(file) && QDesktopServices::openUrl(QUrl::fromLocalFile(file));
};
