#pragma once
#include <QMap>
#include <QMenuBar>

/** The main menu. The table at the top of m_main.cpp lists its entries, and says which of them are also on the toolbar
 * and on the navigation sheet. */
class m_main : public QMenuBar
{
    Q_OBJECT
public:
    explicit m_main(QWidget *parent = nullptr);
    const QList<QAction *> &toolbar() const { return buttons; }
    const QMap<int, QAction *> &tiles() const { return numbered; } // by place on the navigation sheet

private:
    QList<QAction *> buttons;
    QMap<int, QAction *> numbered;
};
