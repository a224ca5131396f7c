#pragma once
#include <QStyledItemDelegate>

/** Shows and edits a cell of a list as its column says: text, number, date, drop-down list or check box. */
class CellDelegate : public QStyledItemDelegate
{
    Q_OBJECT
public:
    using QStyledItemDelegate::QStyledItemDelegate;

signals:
    /** The operator changed the cell, and the model has it. typed: not picked from its list. */
    void stored(const QModelIndex &cell, bool typed) const;

protected:
    void paint(QPainter *painter, const QStyleOptionViewItem &option, const QModelIndex &index) const override;
    QWidget *createEditor(QWidget *parent, const QStyleOptionViewItem &, const QModelIndex &index) const override;
    void setEditorData(QWidget *editor, const QModelIndex &index) const override;
    void setModelData(QWidget *editor, QAbstractItemModel *model, const QModelIndex &index) const override;
    bool editorEvent(QEvent *, QAbstractItemModel *, const QStyleOptionViewItem &, const QModelIndex &) override;
    bool eventFilter(QObject *editor, QEvent *event) override;

private:
    void store(QAbstractItemModel *model, const QModelIndex &index, const QVariant &entered, bool typed = false) const;
    void finish(QWidget *editor);
    void finishList() { finish(static_cast<QWidget *>(sender())); }
};
