#pragma once
#include "datawindow/datawindow.h"
#include "support/fixture.h"
#include <QAbstractItemView>
#include <QTest>

// What an operator does in a list. Keys and texts are sent to the widget that has the focus, so the list's window has
// to be active: see bringToFront().

/** Returns a text for each row of a list: what the given columns show, with blanks between them. Example: "茶 3" for
 * the columns "spmc xssl". */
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

/** Makes a window the active one, as a desktop does after a pop-up or another window has closed. Returns false if it
 * doesn't become active. */
inline bool bringToFront(QWidget *window)
{
    QCoreApplication::processEvents(); // lets a window that has just opened become active first
    window->activateWindow();
    return QTest::qWaitFor([window] { return QApplication::activeWindow() == window; });
}

/** Tells a window that it has become active again, upon which it may read its rows again. */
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

/** Returns the widget that receives the keys: an open drop-down list, or else the widget that has the focus. */
inline QWidget *keyboard()
{
    QWidget *list = QApplication::activePopupWidget(), *focus = QApplication::focusWidget();
    return list && !list->isAncestorOf(focus) ? list : focus;
}

inline void pressKey(Qt::Key key) { QTest::keyClick(keyboard(), key); }

/** Types a barcode as a scanner does, key by key, and ends it with Enter or another key. Each key is sent to the widget
 * that receives the keys at that moment. */
inline void scanText(const QString &text, Qt::Key end = Qt::Key_Return)
{
    for (QChar key : text)
        QTest::keyClick(keyboard(), key.toLatin1());
    pressKey(end);
}

/** Enters a word as an input method does: first the letters that are being composed ("hong"), then the word that they
 * become ("红"). Each event is sent to the object that Qt names as the focus object at that moment. */
inline void composeText(const QString &letters, const QString &word)
{
    QInputMethodEvent composing(letters, {}), taken;
    taken.setCommitString(word);
    for (QInputMethodEvent *event : {&composing, &taken}) {
        QCoreApplication::processEvents(); // a list of names may have opened, and receives the keys then
        QObject *there = QGuiApplication::focusObject();
        QInputMethodQueryEvent accepts(Qt::ImEnabled);
        QCoreApplication::sendEvent(there, &accepts);
        EXPECT_TRUE(accepts.value(Qt::ImEnabled).toBool()) << "its first letter would come as it is";
        QCoreApplication::sendEvent(there, event);
    }
    QCoreApplication::processEvents();
}

/** Enters a whole text at once, as an input method does. In a list it replaces the current cell, unless the cell is
 * being edited: then it is inserted there. */
inline void typeText(const QString &text)
{
    QInputMethodEvent typed;
    typed.setCommitString(text);
    QCoreApplication::sendEvent(QApplication::focusWidget(), &typed);
}
