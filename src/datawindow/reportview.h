#pragma once
#include "datawindow/report.h"
#include <QAbstractItemView>
#include <optional>

/** A report on the screen, to be read like its paper. Its rows can be pointed at. */
class ReportView : public QAbstractItemView
{
    Q_OBJECT
public:
    explicit ReportView(DataStore &store);
    QRect visualRect(const QModelIndex &index) const override;
    void scrollTo(const QModelIndex &index, ScrollHint = EnsureVisible) override;
    QModelIndex indexAt(const QPoint &point) const override;
    QSize sizeHint() const override; // room for all of it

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
    double bodyHeight() const; // of the part that scrolls
    void layOutAgain();

    DataStore &store;
    mutable std::optional<Report> current; // made when it is needed
};
