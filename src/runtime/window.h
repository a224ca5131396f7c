#pragma once
#include <QDialog>
#include <QPointer>
#include <functional>
#include <optional>

class QBoxLayout;
class QLineEdit;
class QPushButton;

/**
 * A window of the program. Once opened, its objectName is its class name ("w_ware_sales").
 * Enter presses the button that has the focus, and leads from a field to the next; Tab goes through the controls as
 * they are read; Esc closes pop-ups only.
 */
class Window : public QDialog
{
    Q_OBJECT
public:
    Window();
    /** Waits: above the active window, until it has closed. False: it decided not to open. */
    bool openUp(bool waits = false);
    void comeToFront();

    /** Enter and Tab in any field ask this first: whether what was typed there is meant for the window, which then has
     * it. */
    virtual bool takesText(QLineEdit &) { return false; }

protected:
    virtual bool opening() { return true; } // false: the window is never shown
    virtual bool closing() { return true; } // false: the window stays open

    /** A control of this window, named as the program calls it: `QLineEdit *remark = add<QLineEdit>("sle_2");` */
    template <class Control, class... Arguments> Control *add(const char *name, const Arguments &...arguments)
    {
        auto *control = new Control(arguments..., this);
        control->setObjectName(QLatin1String(name));
        return control;
    }

    /** Puts a field into the row, behind its caption, whose letter leads to it. */
    static void place(QBoxLayout *row, const QString &caption, QWidget *field, int stretch = 0);

    /** In the row `buttons`, which the window has made and placed, behind the others. */
    QPushButton *addButton(const char *name, const char *picture, const QString &caption,
                           const std::function<void()> &press);
    QPushButton *addClose(const char *name, const QString &caption = QStringLiteral("关闭(&C)"));
    QBoxLayout *buttons = nullptr;
    void leaveKeyboardInList(); // when a button is clicked or its letter pressed: the operator goes on there

    /** What reads again the rows that the window shows. It runs when the window comes to the front, and anybody has
     * stored something since noteState(), or the day is another one. */
    void follow(const std::function<void()> &read) { readAgain = read; }
    void noteState();                                // comes before any other reading of the rows
    virtual bool holdsWork() const { return false; } // that reading them again would lose

    bool event(QEvent *) override;
    void closeEvent(QCloseEvent *) override;
    void keyPressEvent(QKeyEvent *) override;

private:
    void catchUp();
    std::function<void()> readAgain;
    std::optional<qint64> shown; // the state of the database that the rows come from; nothing: none were read yet
};

/** A window, a pop-up or a question has closed. Some desktops lead to the main window then; the operator goes on in the
 * window that he used before. */
void noteClosed();
bool closeWindowsBefore(QWidget *frame); // asks every other window to close; false: one stays open
void f_windowcenter(QWidget *window);

/** Opens a window, or brings the one that it has opened before to the front. */
template <class W> W *openWindow()
{
    static QPointer<W> window;
    if (window && window->isVisible()) {
        window->comeToFront();
        return window;
    }
    window = new W;
    return window->openUp() ? window.data() : nullptr;
}

/**
 * Opens a window on what it is given: `openWindowOn<w_stock_sales_spmc_mdmc>(spmc, spbh, from, end)`. The one that it
 * has opened before shows something else, and closes first. One that openWindow() has opened is left alone.
 */
template <class W, class... Given> W *openWindowOn(const Given &...given)
{
    static QPointer<W> window;
    if (window && window->isVisible() && !window->close()) {
        window->comeToFront();
        return window;
    }
    window = new W(given...);
    return window->openUp() ? window.data() : nullptr;
}

/** Opens a window above the active one and returns when it has closed. */
template <class W> void runPopup() { (new W)->openUp(true); }
