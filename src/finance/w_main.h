#pragma once
#include <QMainWindow>

inline const QString programName = QStringLiteral("Quorvast 进销存");

class w_main_choose;

/** The main window: menu, toolbar and navigation sheet. Closing it closes all other windows and ends the program. */
class w_main : public QMainWindow
{
    Q_OBJECT
public:
    w_main();

protected:
    void closeEvent(QCloseEvent *) override;

private:
    w_main_choose *sheet;
};
