#pragma once
#include <QDialog>
#include <QPointer>
#include <functional>
#include <optional>

class QBoxLayout;
class QLineEdit;
class QPushButton;

/**
 * Base class of all windows except the main one. Once opened, a window has its class name as objectName:
 * "w_ware_sales". Enter presses the focused button, or moves the focus from a field to the next control. Tab follows
 * the reading order of the controls. Esc closes only modal windows.
 */
class Window : public QDialog
{
    Q_OBJECT
public:
    Window();
    /** Shows the window. A modal one opens above the active window, and the call returns when it has closed.
     * Returns false if opening() refused. The window deletes itself when it closes, unless WA_DeleteOnClose is off. */
    bool showWindow(bool modal = false);
    void comeToFront();

    /** Called when Enter or Tab is pressed in any field of the window, before the field gets the key. Returns true if
     * the window has used the typed text itself, such as a scanned barcode; the field then doesn't get the key. */
    virtual bool handleTypedText(QLineEdit &) { return false; }

protected:
    virtual bool opening() { return true; } // returns false to prevent the window from being shown
    virtual bool closing() { return true; } // returns false to keep the window open

    /** Creates a control of this window: `QLineEdit *remark = add<QLineEdit>("sle_2");` Tests find it by its name,
     * which must be unique in the window: sle_ for a text field, ddlb_ drop-down list, cb_ button, st_ label, dw_ list.
     */
    template <class Control, class... Arguments> Control *add(const char *name, const Arguments &...arguments)
    {
        auto *control = new Control(arguments..., this);
        control->setObjectName(QLatin1String(name));
        return control;
    }

    /** Appends a caption and its field to the row. Alt with the caption's letter moves the focus to the field. */
    static void place(QBoxLayout *row, const QString &caption, QWidget *field, int stretch = 0);

    /** Appends a button to the row `buttons`, which the derived class creates first. picture names an icon: "save". */
    QPushButton *addButton(const char *name, const char *picture, const QString &caption,
                           const std::function<void()> &press);
    QPushButton *addClose(const char *name, const QString &caption = QStringLiteral("关闭(&C)"));
    QBoxLayout *buttons = nullptr;
    void keepFocusInList(); // makes the buttons added so far leave the focus in the list when they are pressed

    /** Sets the function that reads the window's data again. It is called when the window comes to the front, if the
     * database or the day has changed since noteDatabaseState(). */
    void setRefresh(const std::function<void()> &read) { readAgain = read; }
    void noteDatabaseState(); // to be called just before the data is read; the refresh function needn't call it
    virtual bool hasUnsavedInput() const { return false; } // true if reading the data again would lose input

    bool event(QEvent *) override;
    void closeEvent(QCloseEvent *) override;
    void keyPressEvent(QKeyEvent *) override;

private:
    void catchUp();
    std::function<void()> readAgain;
    std::optional<qint64> stateWhenRead; // the database's state at the last noteDatabaseState(); empty before the first
};

/** To be called before each click is handled, for returnToOpenedWindow(). */
void forgetOpenedWindow();
/** Brings the window that the last click has opened to the front again. Called when the second half of a double click
 * has hit another window, such as the one behind the menu, and the desktop has activated that. */
void returnToOpenedWindow();

/** Called when any window, pop-up or question has closed. Some desktops then activate the main window; this function
 * activates the window that the operator used last instead. */
void afterWindowClosed();
bool closeAllWindowsExcept(QWidget *frame); // closes all windows except frame; returns false if one stays open
void f_windowcenter(QWidget *window);

/** Opens a window of class W, or brings it to the front if it is open already. Returns null if opening() refused. */
template <class W> W *openWindow()
{
    static QPointer<W> window;
    if (window && window->isVisible()) {
        window->comeToFront();
        return window;
    }
    window = new W;
    return window->showWindow() ? window.data() : nullptr;
}

/**
 * Opens a window of class W for the given data: `openWindowOn<w_stock_sales_spmc>(product)`.
 * The window of class W that the previous call opened closes first; if it refuses, it comes to the front and no new one
 * opens. A window opened by openWindow() stays open.
 */
template <class W, class... Given> W *openWindowOn(const Given &...given)
{
    static QPointer<W> window;
    if (window && window->isVisible() && !window->close()) {
        window->comeToFront();
        return window;
    }
    window = new W(given...);
    return window->showWindow() ? window.data() : nullptr;
}

/** Opens a window of class W above the active one and returns when it has closed. */
template <class W> void runPopup() { (new W)->showWindow(true); }
