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

/** A test on a fresh database of its own, with somebody who answers the message boxes. It may set the clock. */
class ProgramTest : public testing::Test
{
protected:
    ProgramTest();
    ~ProgramTest() override;

    const QString folder;           // of this test alone: database, settings, files
    std::vector<Question> messages; // all that were shown, in order
    std::set<QString> refused;      // questions whose text is in here get No, all others Yes

    /** Writes what another program, or an earlier day, has left in the database. */
    template <class... Arguments> static void sql(const QString &statement, const Arguments &...arguments)
    {
        Transaction writing;
        SQLCA.execute(statement, arguments...);
        writing.commit();
    }
    static void deleteWindows();
    QStringList takeTexts(); // the texts of the messages so far, which are then forgotten
};

/** The control of that name: `control<QLineEdit>(window, "sle_1")`. */
template <class Control> Control *control(const QWidget *window, const char *name)
{
    auto *found = window->findChild<Control *>(QLatin1String(name));
    if (!found)
        throw std::logic_error(std::string("no control ") + name);
    return found;
}

/** The open window of that class; null: none is open. */
Window *openedWindow(const QString &name);

inline void press(const QWidget *window, const char *button) { control<QPushButton>(window, button)->click(); }

/** Types the days of a query. */
inline void typePeriod(const QWidget *window, QDate first, QDate last)
{
    for (const auto &[name, day] : {std::pair("uo_1", first), std::pair("uo_2", last)}) {
        control<DateBox>(window, name)->setDate(day);
        control<DateBox>(window, name)->setModified(true);
    }
}

/** Works in the pop-up that the next call opens: `whenShown<w_gysml_find>([](auto *popup) { … }); press(cb_1);` */
template <class W, class Work> void whenShown(Work work, int patience = 400)
{
    QTimer::singleShot(5, [=] {
        if (auto *popup = qobject_cast<W *>(QApplication::activeModalWidget()))
            work(popup);
        else if (patience > 0) // the wait window may still be there
            whenShown<W>(work, patience - 1);
        else
            ADD_FAILURE() << W::staticMetaObject.className() << " did not open";
    });
}

inline void PrintTo(const QString &text, std::ostream *out) { *out << '"' << text.toStdString() << '"'; }
inline void PrintTo(const Decimal &number, std::ostream *out) { *out << number.toString().toStdString(); }
