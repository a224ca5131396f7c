#pragma once
#include <QAbstractNativeEventFilter>
#include <QApplication>
#include <QTranslator>

/**
 * The running program, in its own look. An error that no handler expected ends the operator's action, not the program:
 * the operator reads what the driver said, and the transaction under way has been taken back.
 */
class Application : public QApplication, QAbstractNativeEventFilter
{
public:
    Application(int &argc, char **argv);
    bool notify(QObject *receiver, QEvent *event) override;

protected:
    bool nativeEventFilter(const QByteArray &type, void *message, qintptr *) override;

private:
    QTranslator words; // of Qt's own menus and dialogs
};
