#pragma once
#include "runtime/datebox.h"
#include "runtime/messages.h"
#include "runtime/sqlca.h"
#include "runtime/window.h"
#include <QApplication>
#include <QPushButton>
#include <QTemporaryDir>
#include <QTimer>
#include <gmock/gmock.h>
#include <set>

using namespace Qt::StringLiterals;

/**
 * A test with a fresh database and settings. Message boxes aren't shown: they are answered at once and noted in
 * `messages`. A test may set currentDateTime; the destructor sets it back.
 */
class ProgramTest : public testing::Test
{
protected:
    ProgramTest();
    ~ProgramTest() override;

    const QString folder;           // the home folder during this test: its settings, documents and backups
    std::vector<Question> messages; // the message boxes since the last takeTexts(), in their order
    std::set<QString> refused;      // texts of the questions that are answered No; all others get Yes

    /** Changes the database without any window: prepares a test's data, or acts as another operator's program. */
    template <class... Arguments> static void sql(const QString &statement, const Arguments &...arguments)
    {
        Transaction writing;
        SQLCA.execute(statement, arguments...);
        writing.commit();
    }
    static void deleteWindows(); // unlike closing them, this asks the operator nothing
    QStringList takeTexts();     // returns the texts in `messages` and empties it
};

/** Returns the control with that object name, or throws: `control<QLineEdit>(window, "sle_1")`. */
template <class Control> Control *control(const QWidget *window, const char *name)
{
    auto *found = window->findChild<Control *>(QLatin1String(name));
    if (!found)
        throw std::logic_error(std::string("no control ") + name);
    return found;
}

/** Returns the visible window whose class has that name, or null. */
Window *openedWindow(const QString &name);

inline void press(const QWidget *window, const char *button) { control<QPushButton>(window, button)->click(); }

/** Sets the first and the last day of a query, as if the operator had typed them. */
inline void typePeriod(const QWidget *window, QDate first, QDate last)
{
    for (const auto &[name, day] : {std::pair("uo_1", first), std::pair("uo_2", last)}) {
        control<DateBox>(window, name)->setDate(day);
        control<DateBox>(window, name)->setModified(true);
    }
}

/**
 * Calls `work` with the next pop-up of class W as soon as that is shown. Must be called before the pop-up is opened,
 * since the opening call returns only when the pop-up has closed:
 *
 *     whenShown<w_gysml_find>([](auto *popup) { … });
 *     press(window, "cb_1");
 *
 * The test fails if there is no such pop-up after `patience` attempts, 5 ms apart.
 */
template <class W, class Work> void whenShown(Work work, int patience = 400)
{
    QTimer::singleShot(5, [=] {
        if (auto *popup = qobject_cast<W *>(QApplication::activeModalWidget()))
            work(popup);
        else if (patience > 0) // nothing is open yet, or a BusyMessage is still in front
            whenShown<W>(work, patience - 1);
        else
            ADD_FAILURE() << W::staticMetaObject.className() << " did not open";
    });
}

inline void PrintTo(const QString &text, std::ostream *out) { *out << '"' << text.toStdString() << '"'; }
inline void PrintTo(const Decimal &number, std::ostream *out) { *out << number.toString().toStdString(); }
