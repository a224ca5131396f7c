#include "finance/w_main.h"
#include "finance/m_main.h"
#include "finance/operator.h"
#include "finance/w_main_choose.h"
#include <QCloseEvent>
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
}

void w_main::closeEvent(QCloseEvent *event) { event->setAccepted(closeAllWindowsExcept(this) && sheet->close()); }
