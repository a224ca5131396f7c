#include "finance/w_main.h"
#include "finance/m_main.h"
#include "finance/operator.h"
#include "finance/w_main_choose.h"
#include <QApplication>
#include <QCloseEvent>
#include <QPointer>
#include <QSessionManager>
#include <QToolBar>

using namespace Qt::StringLiterals;

w_main::w_main()
{
    setObjectName(u"w_main"_s);
    setAttribute(Qt::WA_DeleteOnClose);
    setWindowTitle(programName + u" - "_s + operator_identity.empname);

    auto *menu = new m_main(this);
    setMenuBar(menu);
    QToolBar *toolbar = addToolBar(u"工具栏"_s);
    toolbar->setToolButtonStyle(Qt::ToolButtonTextBesideIcon);
    toolbar->setMovable(false);
    toolbar->addActions(menu->toolbar());
    sheet = new w_main_choose(menu->tiles());
    setCentralWidget(sheet);

    QMenu *navigation = menu->actions().at(1)->menu(); // 【功能导航】; its last entry focuses the sheet
    navigation->addSeparator();
    connect(navigation->addAction(sheet->windowTitle()), &QAction::triggered, sheet, qOverload<>(&QWidget::setFocus));
    // Whoever logs out or switches the computer off is asked the same as when he closes the program. He can do neither
    // while a question is open or the program is busy. GNOME is left out: it tells the programs before the operator has
    // confirmed the log-out, and this one would close even if he cancels.
    if (!qgetenv("XDG_CURRENT_DESKTOP").contains("GNOME"))
        connect(qGuiApp, &QGuiApplication::commitDataRequest, this, [frame = QPointer(this)](QSessionManager &session) {
            // While the desktop lets another program ask first, the operator may have closed this one.
            if (session.allowsInteraction() && frame && (QApplication::activeModalWidget() || !frame->close()))
                session.cancel();
        });
}

void w_main::closeEvent(QCloseEvent *event) { event->setAccepted(closeAllWindowsExcept(this) && sheet->close()); }
