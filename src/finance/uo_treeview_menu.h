#pragma once
#include <QWidget>

class QTreeWidget;

/** A fixed menu as a tree. The window that shows it decides what an entry opens. */
class uo_treeview_menu : public QWidget
{
    Q_OBJECT
public:
    explicit uo_treeview_menu(QWidget *parent = nullptr);
    QTreeWidget *const tv_1;

signals:
    void ue_selectionchangend();
};
