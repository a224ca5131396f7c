#include "temp/nvo_tooltipbox.h"
#include <QApplication>
#include <QTimer>
#include <QToolTip>
#include <QWindow>

using namespace Qt::StringLiterals;

const nvo_tooltipbox stock_tip{u"库存合计："_s, QColor(255, 0, 0), QColor(255, 255, 240)};

void nvo_tooltipbox::show(QWidget *owner, const QString &text) const
{
    const QString html = u"<table bgcolor='%1' cellpadding='4'><tr><td style='color:%2; white-space:pre'>"
                         "<b>%3</b><br>%4</td></tr></table>"_s.arg(background.name(), color.name(),
                                                                   title.toHtmlEscaped(), text.toHtmlEscaped());
    // The tip waits until the click can't become a double click any more: a cell or list that opens would hide it.
    QTimer::singleShot(QApplication::doubleClickInterval() + 50, owner, [owner, html, position = QCursor::pos()] {
        const int line = QFontMetrics(QToolTip::font()).lineSpacing();
        const QPoint aboveList(0, QApplication::activePopupWidget() ? 5 * line : 0);
        if (!owner->isActiveWindow())
            return;
        QToolTip::showText(position - aboveList, html, owner);
        for (QWindow *window : QGuiApplication::topLevelWindows())
            if (window->type() == Qt::ToolTip)
                window->setFlag(Qt::WindowTransparentForInput); // it may cover the line that is clicked next
    });
}
