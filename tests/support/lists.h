#pragma once
#include "datawindow/datawindow.h"
#include "support/fixture.h"
#include <QAbstractItemView>
#include <QTest>

// What an operator does in a list. Keys and texts go where the focus is, so the list's window has to be active.

/** Each row as the list shows it, the columns that are named between blanks. */
inline QStringList shownRows(const QWidget *window, const char *list, const QString &columns)
{
    const DataStore &store = control<DataWindow>(window, list)->store();
    QStringList rows;
    for (int row = 0; row < store.rowCount(); ++row) {
        QStringList shown;
        for (const QString &column : columns.split(u' '))
            shown << store.index(row, store.columnOf(column)).data().toString();
        rows << shown.join(u' ');
    }
    return rows;
}

/** As a desktop does when a pop-up, or another window, has gone. */
inline bool bringToFront(QWidget *window)
{
    QCoreApplication::processEvents(); // by now, whatever was opened is active
    window->activateWindow();
    return QTest::qWaitFor([window] { return QApplication::activeWindow() == window; });
}

/** The operator has looked at another window. */
inline void comeBack(QWidget *window)
{
    QEvent activated(QEvent::WindowActivate);
    QCoreApplication::sendEvent(window, &activated);
}

inline void clickCell(DataWindow *list, int row, const QString &column)
{
    auto *view = static_cast<QAbstractItemView *>(list->focusProxy());
    const QModelIndex cell = list->store().index(row, list->store().definition().column(column));
    view->scrollTo(cell);
    QTest::mouseClick(view->viewport(), Qt::LeftButton, {}, view->visualRect(cell).center());
}

inline void doubleClickCell(DataWindow *list, int row, const QString &column)
{
    clickCell(list, row, column);
    auto *view = static_cast<QAbstractItemView *>(list->focusProxy());
    QTest::mouseDClick(view->viewport(), Qt::LeftButton, {}, view->visualRect(view->currentIndex()).center());
}

/** What gets the keys: an open list of names comes before the field that it belongs to. */
inline QWidget *keyboard()
{
    QWidget *list = QApplication::activePopupWidget(), *focus = QApplication::focusWidget();
    return list && !list->isAncestorOf(focus) ? list : focus;
}

inline void pressKey(Qt::Key key) { QTest::keyClick(keyboard(), key); }

/** Types as a scanner does: key after key, each where the cursor stands by then. */
inline void scanText(const QString &text, Qt::Key end = Qt::Key_Return)
{
    for (QChar key : text)
        QTest::keyClick(keyboard(), key.toLatin1());
    pressKey(end);
}

/** Composes a word as an input method does: event by event, wherever Qt says that the keyboard is by then. */
inline void composeText(const QString &letters, const QString &word)
{
    QInputMethodEvent composing(letters, {}), taken;
    taken.setCommitString(word);
    for (QInputMethodEvent *event : {&composing, &taken}) {
        QCoreApplication::processEvents(); // a list of names may have opened, which has the keyboard now
        QObject *there = QGuiApplication::focusObject();
        QInputMethodQueryEvent accepts(Qt::ImEnabled);
        QCoreApplication::sendEvent(there, &accepts);
        EXPECT_TRUE(accepts.value(Qt::ImEnabled).toBool()) << "its first letter would come as it is";
        QCoreApplication::sendEvent(there, event);
    }
    QCoreApplication::processEvents();
}

/** Enters the text as the input method does. A current cell that isn't being edited is replaced. */
inline void typeText(const QString &text)
{
    QInputMethodEvent typed;
    typed.setCommitString(text);
    QCoreApplication::sendEvent(QApplication::focusWidget(), &typed);
}
