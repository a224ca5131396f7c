#include "compare.h"
#include "support/fixture.h"
#include <QLabel>
#include <QProcess>
#include <unistd.h>

#define main runProgram
#include "../src/main.cpp"
#undef main

/** Ends a program as soon as it has painted a window. */
struct EndAfterFirstPaint : QObject {
    bool eventFilter(QObject *, QEvent *event) override
    {
        if (event->type() == QEvent::Paint)
            QTimer::singleShot(0, [] { _exit(0); });
        return false;
    }
};

static int showWord(int argc, char **argv)
{
    QApplication application(argc, argv);
    QLabel window(u"登录"_s);
    window.resize(400, 300);
    window.show();
    return application.exec();
}

/** A data source and a new database for the program. */
struct Environment : ProgramTest {
    void TestBody() override {}
};

int main(int argc, char **argv)
{
    const std::string_view part = argc > 1 ? argv[1] : "";
    if (part == "program" || part == "word") {
        qAddPreRoutine([] { qApp->installEventFilter(new EndAfterFirstPaint); });
        return part == "program" ? runProgram(argc, argv) : showWord(argc, argv);
    }

    if (!qEnvironmentVariableIsSet("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication application(argc, argv);
    benchmark::Initialize(&argc, argv);
    const Environment environment;
    const auto start = [](const char *part) {
        return [=] {
            if (QProcess::execute(QApplication::applicationFilePath(), {QLatin1String(part)}) != 0)
                throw std::runtime_error(part);
        };
    };
    // The reference shows a word, because the first word on the screen makes Qt read the system's list of fonts. That
    // takes longer than everything that the program itself does at its start.
    compare("start to login / to a window with one word", 2, start("program"), start("word"));
    benchmark::RunSpecifiedBenchmarks();
}
