#pragma once
#include "datawindow/report.h"
#include <QAbstractItemView>
#include <optional>

/** Shows a report on the screen as it looks on paper. Its rows can be clicked. */
class ReportView : public QAbstractItemView
{
    Q_OBJECT
public:
    explicit ReportView(DataStore &store);
    QRect visualRect(const QModelIndex &index) const override;
    void scrollTo(const QModelIndex &index, ScrollHint = EnsureVisible) override;
    QModelIndex indexAt(const QPoint &point) const override;
    QSize sizeHint() const override; // room for the whole report

protected:
    void paintEvent(QPaintEvent *) override;
    void updateGeometries() override;
    void keyPressEvent(QKeyEvent *event) override;
    QModelIndex moveCursor(CursorAction, Qt::KeyboardModifiers) override { return currentIndex(); }
    int horizontalOffset() const override;
    int verticalOffset() const override;
    bool isIndexHidden(const QModelIndex &) const override { return false; }
    void setSelection(const QRect &rect, QItemSelectionModel::SelectionFlags how) override;
    QRegion visualRegionForSelection(const QItemSelection &) const override { return viewport()->rect(); }

private:
    const Report &report() const;
    double bodyHeight() const; // the height between header and footer, where the rows scroll
    void layOutAgain();

    DataStore &store;
    mutable std::optional<Report> current; // made by report(), dropped when rows change
};
