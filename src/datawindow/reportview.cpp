#include "datawindow/reportview.h"
#include <QKeyEvent>
#include <QPainter>
#include <QScrollBar>
#include <cmath>

ReportView::ReportView(DataStore &store) : store(store)
{
    setModel(&store);
    setFrameShape(NoFrame);
    setSelectionMode(SingleSelection);
    setEditTriggers(NoEditTriggers);
    setTabKeyNavigation(false);
    verticalScrollBar()->setSingleStep(3 * fontMetrics().height());
    horizontalScrollBar()->setSingleStep(fontMetrics().height());
    connect(&store, &DataStore::modelReset, this, &ReportView::layOutAgain);
    connect(&store, &DataStore::dataChanged, this, &ReportView::layOutAgain);
    connect(&store, &DataStore::rowsInserted, this, &ReportView::layOutAgain);
    connect(&store, &DataStore::rowsRemoved, this, &ReportView::layOutAgain);
}

void ReportView::layOutAgain()
{
    current.reset();
    scheduleDelayedItemsLayout(); // calls updateGeometries() once, however many rows change
}

/** Returns the layout of the report, with texts as large as in lists. */
const Report &ReportView::report() const
{
    if (!current)
        current.emplace(store, std::max(1.0, fontInfo().pixelSize() / 12.0));
    return *current;
}

QSize ReportView::sizeHint() const
{
    const double height = report().headerHeight() + report().height() + report().footerHeight();
    return {int(std::ceil(report().width())) + verticalScrollBar()->sizeHint().width(), int(std::ceil(height))};
}

double ReportView::bodyHeight() const
{
    return std::max(0.0, viewport()->height() - report().headerHeight() - report().footerHeight());
}

void ReportView::updateGeometries()
{
    const auto fit = [](QScrollBar *bar, double all, double seen) {
        bar->setPageStep(int(seen));
        bar->setRange(0, std::max(0, int(std::ceil(all - seen))));
    };
    fit(verticalScrollBar(), report().height(), bodyHeight());
    fit(horizontalScrollBar(), report().width(), viewport()->width());
    QAbstractItemView::updateGeometries();
    viewport()->update();
}

int ReportView::horizontalOffset() const
{
    const int beside = (viewport()->width() - int(report().width())) / 2; // a narrow report stands in the middle
    return beside > 0 ? -beside : horizontalScrollBar()->value();
}

int ReportView::verticalOffset() const { return verticalScrollBar()->value(); }

void ReportView::paintEvent(QPaintEvent *)
{
    executeDelayedItemsLayout();
    QPainter painter(viewport());
    painter.setPen(palette().color(QPalette::Text));
    painter.translate(-horizontalOffset(), 0);
    report().paintHeader(painter);

    const double header = report().headerHeight(), top = verticalOffset();
    painter.save();
    painter.translate(0, header);
    painter.setClipRect(QRectF(horizontalOffset(), 0, viewport()->width(), bodyHeight()));
    report().paint(painter, top, top + bodyHeight());
    painter.restore();

    painter.translate(0, header + bodyHeight());
    report().paintFooter(painter, report().lastRowAbove(report().height()));
}

QRect ReportView::visualRect(const QModelIndex &index) const
{
    const Report::Strip *strip = index.isValid() ? report().stripOf(index.row()) : nullptr;
    if (!strip)
        return {};
    const Item *field = store.definition().field(index.column());
    const QRectF cell =
        field ? report().boxOf(*field, index.row()) : QRectF(0, 0, report().width(), strip->bottom - strip->top);
    return cell.translated(-horizontalOffset(), report().headerHeight() + strip->top - verticalOffset()).toRect();
}

QModelIndex ReportView::indexAt(const QPoint &point) const
{
    const double y = point.y() - report().headerHeight();
    const Report::Strip *strip = y < 0 || y > bodyHeight() ? nullptr : report().stripAt(y + verticalOffset());
    if (!strip || strip->band->name != QLatin1String("detail"))
        return {};
    const Item *item =
        report().itemAt(*strip, QPointF(point.x() + horizontalOffset(), y + verticalOffset() - strip->top));
    const int row = item ? report().rowOf(*item, strip->row) : strip->row;
    return store.index(row, item && item->column >= 0 ? item->column : 0);
}

void ReportView::scrollTo(const QModelIndex &index, ScrollHint)
{
    const Report::Strip *strip = index.isValid() ? report().stripOf(index.row()) : nullptr;
    if (strip && strip->top < verticalOffset())
        verticalScrollBar()->setValue(int(strip->top));
    else if (strip && strip->bottom > verticalOffset() + bodyHeight())
        verticalScrollBar()->setValue(int(std::min(strip->top, std::ceil(strip->bottom - bodyHeight()))));
}

/** Scrolls the report. A report doesn't mark the current row, so the keys don't move to another one. */
void ReportView::keyPressEvent(QKeyEvent *event)
{
    if (event->key() == Qt::Key_Home)
        verticalScrollBar()->triggerAction(QScrollBar::SliderToMinimum);
    else if (event->key() == Qt::Key_End)
        verticalScrollBar()->triggerAction(QScrollBar::SliderToMaximum);
    else
        QAbstractScrollArea::keyPressEvent(event);
}

void ReportView::setSelection(const QRect &rect, QItemSelectionModel::SelectionFlags how)
{
    selectionModel()->select(indexAt(rect.topLeft()), how | QItemSelectionModel::Rows);
}
