#include "datawindow/totalline.h"
#include "datawindow/listview.h"
#include "datawindow/report.h"
#include <QHeaderView>
#include <QPainter>
#include <QScrollBar>
#include <QStyle>

using namespace Qt::StringLiterals;

TotalLine::TotalLine(DataStore &store, ListView &list) : store(store), list(list)
{
    setFixedHeight(list.verticalHeader()->defaultSectionSize());
    const auto changed = [this] { update(); };
    connect(&store, &DataStore::dataChanged, this, changed);
    connect(&store, &DataStore::rowsInserted, this, changed);
    connect(&store, &DataStore::rowsRemoved, this, changed);
    connect(&store, &DataStore::modelReset, this, changed);
    connect(list.horizontalHeader(), &QHeaderView::sectionResized, this, changed);
    connect(list.horizontalHeader(), &QHeaderView::sectionMoved, this, changed);
    connect(list.horizontalScrollBar(), &QScrollBar::valueChanged, this, changed);
}

void TotalLine::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    const int color = store.propertyAt(0, store.definition().band(u"summary")->color);
    painter.fillRect(rect(), color == transparent ? palette().color(QPalette::AlternateBase) : toColor(color));
    painter.setPen(palette().color(QPalette::Mid));
    painter.drawLine(rect().topLeft(), rect().topRight());
    painter.setPen(palette().color(QPalette::Text));
    QFont bold = font();
    bold.setBold(true);
    const int margin = style()->pixelMetric(QStyle::PM_FocusFrameHMargin) + 1; // as in the cells above
    for (const Item &item : store.definition().items) {
        if (item.band != "summary"_L1 || item.column < 0 || list.isColumnHidden(item.column) ||
            !store.definition().isShown(item) || !store.propertyAt(0, item.visible))
            continue;
        const QRect cell(list.columnViewportPosition(item.column), 0, list.columnWidth(item.column), height());
        const QRect room = cell.adjusted(margin, 0, -margin, 0);
        const QString total = store.shownText(0, item);
        painter.setFont(bold);
        narrow(painter, total, room.width());
        painter.drawText(room, int(store.propertyAt(0, item.align)) | Qt::AlignVCenter | Qt::TextDontClip, total);
    }
}
