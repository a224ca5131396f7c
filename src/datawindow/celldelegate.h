#pragma once
#include <QStyledItemDelegate>

/** Shows and edits a cell of a list as its column says: text, number, date, drop-down list or check box. */
class CellDelegate : public QStyledItemDelegate
{
    Q_OBJECT
public:
    using QStyledItemDelegate::QStyledItemDelegate;

signals:
    /** The operator leaves a cell's editor, but not with Esc. Its text isn't stored yet. typed: the text, or null if it
     * was picked from a list or not changed. */
    void editorLeft(const QModelIndex &cell, const QString &typed) const;
    void stored(const QModelIndex &cell) const; // what the operator entered is in the model

protected:
    void paint(QPainter *painter, const QStyleOptionViewItem &option, const QModelIndex &index) const override;
    QWidget *createEditor(QWidget *parent, const QStyleOptionViewItem &, const QModelIndex &index) const override;
    void setEditorData(QWidget *editor, const QModelIndex &index) const override;
    void setModelData(QWidget *editor, QAbstractItemModel *model, const QModelIndex &index) const override;
    bool editorEvent(QEvent *, QAbstractItemModel *, const QStyleOptionViewItem &, const QModelIndex &) override;
    bool eventFilter(QObject *editor, QEvent *event) override;
    void destroyEditor(QWidget *editor, const QModelIndex &index) const override;

private:
    void store(QAbstractItemModel *model, const QModelIndex &index, const QVariant &entered) const;
    void finish(QWidget *editor);
    void finishList() { finish(static_cast<QWidget *>(sender())); }
};
