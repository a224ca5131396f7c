#include "support/fixture.h"
#include "finance/database.h"
#include "runtime/clock.h"
#include "runtime/openfile.h"
#include <QProcess>
#include <QSettings>

/**
 * Makes a new database and an empty home folder, and returns the folder. All tests of a process have their database at
 * the same path, since the ODBC manager reads the list of data sources only once.
 */
static QString freshFolder()
{
    static const QTemporaryDir all;
    static int count = 0;
    const QString folder = all.filePath(QString::number(++count));
    QDir().mkpath(folder);
    const QString sources = all.filePath(u"odbc.ini"_s);
    qputenv("ODBCINI", sources.toUtf8());
    qputenv("HOME", folder.toUtf8()); // where Qt looks for the documents folder
    qputenv("XDG_CONFIG_HOME", folder.toUtf8());
    QSettings::setPath(QSettings::IniFormat, QSettings::UserScope, folder); // Qt reads XDG_CONFIG_HOME only once
    qputenv("XDG_DATA_HOME", folder.toUtf8());
    const QString database = all.filePath(u"test.db"_s);
    for (const QString &file : {sources, database, database + u"-wal"_s, database + u"-shm"_s})
        QFile::remove(file);
    if (QProcess::execute(QStringLiteral(DATABASE_SETUP), {database}) != 0)
        throw std::runtime_error("no database");
    return folder;
}

ProgramTest::ProgramTest() : folder(freshFolder())
{
    SQLCA.connect(u"DSN=quorvast;UID=admin;PWD="_s);
    prepareConnection();
    openFile = [](const QString &) { return true; }; // claims that the file was opened
    answerMessages = [this](const Question &question) {
        messages.push_back(question);
        return !refused.contains(question.text);
    };
}

ProgramTest::~ProgramTest()
{
    currentDateTime = [] { return QDateTime::currentDateTime(); };
    deleteWindows();
    answerMessages = nullptr;
    SQLCA.disconnect();
}

void ProgramTest::deleteWindows()
{
    // A window with a parent, such as the list of a combo box, is deleted by the parent.
    const auto standsAlone = [](const QWidget *window) { return !window->parent(); };
    for (QWidgetList all = QApplication::topLevelWidgets();; all = QApplication::topLevelWidgets()) {
        const auto window = std::ranges::find_if(all, standsAlone);
        if (window == all.end())
            return;
        delete *window;
    }
}

QStringList ProgramTest::takeTexts()
{
    QStringList texts;
    for (const Question &message : std::exchange(messages, {}))
        texts << message.text;
    return texts;
}

Window *openedWindow(const QString &name)
{
    for (QWidget *window : QApplication::topLevelWidgets())
        if (window->objectName() == name && window->isVisible())
            return qobject_cast<Window *>(window);
    return nullptr;
}
