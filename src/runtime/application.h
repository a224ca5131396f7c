#pragma once
#include <QAbstractNativeEventFilter>
#include <QApplication>
#include <QTranslator>

/**
 * The running program. notify() sees every event first and applies the rules for keys and clicks in all windows.
 * An exception that nobody catches ends the operator's action, not the program: he reads the exception's text, and an
 * open transaction is rolled back.
 */
class Application : public QApplication, QAbstractNativeEventFilter
{
public:
    Application(int &argc, char **argv);
    bool notify(QObject *receiver, QEvent *event) override;

protected:
    bool nativeEventFilter(const QByteArray &type, void *message, qintptr *) override;

private:
    QTranslator words; // translates Qt's own menus and dialogs
};
